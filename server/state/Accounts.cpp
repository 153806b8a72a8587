// Accounts: their initial state, the file that keeps them, and the user info.
#include "server/State.h"

#include "platform/base/Log.h"
#include "platform/io/Files.h"
#include "platform/io/Json.h"
#include "platform/io/Settings.h"
#include "platform/time/Clock.h"

#include <fmt/format.h>

// Keeps the accounts as one record from name to player and turns it into JSON and back.
// `storeAccountsIn` reads the file, drops accounts it cannot use and opens "player"; `play` then
// makes `player` the same record that lies in `_accounts`, so whatever the features change there
// is what `save` writes. `beginning` builds a new account from the data by handing out its goods
// and heroes. `featureState` and `today` create their parts of the player on first use, so their
// callers need no setup.
static constexpr int kFirstUser = 1001;

// Lists and records are shared when a Value is assigned, so this builds new ones at every depth.
// Without it, a change to a player would also change the data it began from.
Value deepCopy(const Value& value)
{
    if (!value.isList() && !value.isRecord()) return value;
    Value copy = value.isList() ? Value::list() : Value::record();
    if (value.isList())
        for (const Value& item : value) copy.push(deepCopy(item));
    else
        for (auto& key : value.keys()) copy.set(key, deepCopy(value[key]));
    return copy;
}

Value plainCopy(const Value& record)
{
    Value copy = Value::record();
    for (auto& key : record.keys())
        if (!record[key].isList() && !record[key].isRecord()) copy.set(key, record[key]);
    return copy;
}

// Returns the first match itself, not a copy: callers change the stored record through it. Absent
// if nothing matches.
Value find(const Value& list, std::string_view key, const Value& value)
{
    for (const Value& record : list)
        if (record[key] == value) return record;
    return {};
}

void GameServer::play(const std::string& account)
{
    // The size is taken before the new account is added: the first one gets 1001, the third 1003.
    if (_accounts[account].isAbsent()) _accounts.set(account, beginning(*this, account, kFirstUser + _accounts.size()));
    player = _accounts[account];
    // Nothing in here reaches the file; notes about the account played before must not carry over.
    memory = Value::record();
    if (!player["Bag"].isList()) player.set("Bag", Value::list()); // the account was edited
    for (auto& name : _data["player"].keys())                      // values that are newer than the account
        if (!player.has(name)) player.set(name, deepCopy(_data["player"][name]));
    if (captain(*this).isAbsent()) { // somebody has to lead
        Value first = find(player["RoleList"], "Position", 1);
        if (first.isAbsent()) first = player["RoleList"][0];
        first.merge(Value::record({{"IsHead", true}, {"Position", 1}}));
    }
    // A cost that is still noted when an account is opened belongs to a fight that never ended.
    returnFightCost(*this);
    // The day counts as already begun, so `watchDay` reacts only to a date that changes from now
    // on.
    memory.set("Date", today(*this)["Date"]);
}

/// Whether an account has heroes to play with.
static bool isWhole(const Value& account)
{
    const Value team = account["RoleList"];
    for (const Value& hero : team)
        if (hero["RoleId"].toInt() < 1) return false;
    // An empty team passes the loop above, so it is refused here.
    return team[0].isRecord();
}

bool GameServer::storeAccountsIn(const std::filesystem::path& file)
{
    std::error_code error;
    std::optional<Bytes> stored = Files::load(file);
    // A missing file is a first start, but one that exists and cannot be read must stop the server
    // before it writes over it.
    if (!stored && std::filesystem::exists(file, error)) return false;
    std::string old = stored.value_or("");
    Value kept = parseJson(old);
    // An empty file counts as having no accounts, not as damage.
    bool isDamaged = !kept.isRecord() && !old.empty();
    if (kept.isRecord()) _accounts = kept;
    for (const std::string& name : _accounts.keys())
        if (!isWhole(_accounts[name])) _accounts.remove(name), isDamaged = true;
    if (isDamaged) {
        std::string copy = file.string() + ".damaged";
        while (std::filesystem::exists(copy, error)) copy += "~"; // an earlier one may hold more
        if (!Files::save(copy, old)) return false;                // or it would be overwritten
        logLine("Damaged accounts begin anew; the old file is kept as " + copy);
    }
    // Set only after a damaged file has been copied, because from here on `save` may replace the
    // original.
    _file = file;
    // The text as it was read. On a first start it is empty, so the first `save` does write and
    // shows whether the folder can be used.
    _saved = std::move(old);
    play("player");
    return true;
}

// Compares the whole JSON text with what was last written, so calling it often costs no writing.
// True also if nothing has changed.
bool GameServer::save()
{
    std::string now = _file.empty() ? "" : toJson(_accounts);
    if (now == _saved) return true;
    // `_saved` changes only after a successful write, so a failed one is tried again at the next
    // call.
    if (Files::save(_file, now)) return _saved = std::move(now), memory.remove("IsFull"), true;
    if (!memory.has("IsFull")) showMessage(*this, "进度无法保存，请检查磁盘空间！"); // once until there is room again
    memory.set("IsFull", true);
    return false;
}

Value beginning(GameServer& server, const std::string& account, int userId)
{
    Value player = deepCopy(server.data("player"));
    if (account != "player") { // "player" has everything unlocked
        player.merge(deepCopy(server.data("beginner")));
        player.merge(parseJson(Settings::get("begins").toText())); // for trying things out
    }
    player.set("Account", account);
    player.set("UserId", userId);
    // `gain`, `addHero` and `refresh` work on `server.player`, so the new record takes that place
    // until it is finished.
    Value before = std::exchange(server.player, player);
    Value bag = player["Bag"], team = player["RoleList"];
    // The template's lists only say what to hand out. The goods go through `gain` to be stacked
    // and to get their bag ids, which needs an empty bag to start with.
    player.set("Bag", Value::list());
    player.set("RoleList", Value::list());
    gain(server, bag, Told::Silently);
    // Merged afterwards, so that the template's values win over those `addHero` has set.
    for (const Value& begun : team) addHero(server, begun["RoleId"].toInt(), begun["Lv"].toInt()).merge(begun);
    refresh(server, Told::Silently);
    server.player = before;
    return player;
}

Value featureState(GameServer& server, const std::string& name)
{
    Value stored = server.player[name];
    // The data decides the type: a list there needs a stored list, anything else a record.
    if (server.data(name).isList() ? !stored.isList() : !stored.isRecord()) { // new, or edited
        Value beginners = server.data(name + " of beginners");
        bool plain = server.player["Account"].text() == "player" || beginners.isAbsent();
        Value begun = deepCopy(plain ? server.data(name) : beginners);
        server.player.set(name, begun.isAbsent() ? Value::record() : begun);
    }
    return server.player[name];
}

// The day changes two seconds after midnight: at 00:00:01 it is still the day before.
Date gameDate()
{
    constexpr double kLate = 2; // seconds
    return Clock::dateOf(Clock::unixSeconds() - kLate);
}

// Replaces the whole record when the date differs, which sets all counters of the day back to
// zero. Ask for it again rather than keep it, since a kept one may belong to a past day.
Value today(GameServer& server)
{
    Date now = gameDate();
    std::string date = fmt::format("{}-{:02}-{:02}", now.year, now.month, now.day);
    if (server.player["Day"]["Date"].text() != date) server.player.set("Day", Value::record({{"Date", date}}));
    return server.player["Day"];
}

void countToday(GameServer& server, const std::string& counter, int more)
{
    today(server).set(counter, today(server)[counter].toInt() + more);
}

void GameServer::watchDay()
{
    // Without a connection the old date stays in memory, so a day that began meanwhile is still
    // noticed later.
    if (!connected() || memory["Date"] == today(*this)["Date"]) return;
    memory.set("Date", today(*this)["Date"]);
    beginDay();
}

void GameServer::beginDay()
{
    NewDay::run(*this);
    tellChanges();
}

void addButton(GameServer& server, const std::string& id)
{
    std::string known = server.player["NewControlsIdArr"].toText();
    // The commas around both keep id 1 from being found in "11,12".
    if (("," + known + ",").find("," + id + ",") != std::string::npos) return;
    server.player.set("NewControlsIdArr", known.empty() ? id : known + "," + id);
}

// The login reads plain values; the features add the lists.
Value userInfo(GameServer& server)
{
    refresh(server, Told::Silently);
    Value added = Value::record(), heroes = Value::list();
    UserInfoPart::run(server, added); // this may also change the plain values
    Value info = plainCopy(server.player);
    for (const Value& hero : server.player["RoleList"]) {
        heroes.push(plainCopy(hero));
        heroes.back().set("BuffList", hero["BuffList"]);
        heroes.back().set("NowHp", total(server, hero, "Hp"));
        heroes.back().set("NowMp", total(server, hero, "Mp"));
    }
    info.set("RoleList", heroes);
    info.set("CityId",
             server.row("SELECT CityId FROM citystreet WHERE Id = :id", {{"id", info["CityStreetId"]}})["CityId"]);
    if (Value packs = server.player["PackList"]; !packs.isAbsent()) info.set("PackList", packs);
    // Merged last, so a feature's value replaces one of the same name from above.
    info.merge(added);
    return info;
}
