// The end of a fight: the result, the rewards, and reviving a beaten team.
#include "server/Features.h"

#include <algorithm>

namespace
{

constexpr int kRelivePrice = 20, kRelivesADay = 3;

/// The reward for a victory; it is multiplied by the fight's level.
struct Pay {
    int kind, exp, gold;
};
constexpr Pay kPays[] = {
    {BattleKind::Street, kStreetExp, kStreetGold},
    {BattleKind::Arena, 6, 20},
    {BattleKind::Story, 8, 20},
    {BattleKind::Invasion, 20, 80},
    {BattleKind::Maze, 8, 30},
    {BattleKind::ExpRaid, 60, 0},
    {BattleKind::Tower, 10, 30},
    {BattleKind::TeamRaid, 30, 100},
};

Value reliveOffer(GameServer& server)
{
    return Value::record({{"ReLiveMoney", kRelivePrice},
                          {"StreetId", homeStreet(server)},
                          {"NowNum", today(server)["Relives"].toInt()},
                          {"MaxNum", kRelivesADay}});
}

void offerRelive(GameServer& server, const Request&) { server.push(19001, reliveOffer(server)); }

/// Revives the whole team and raises the stat that the player has chosen.
void relive(GameServer& server, const Request& request)
{
    enum { NoCrystals = -1, OverLimit = -2, NoFight = -3 };
    constexpr double kBlessing = 1.3;
    static const std::vector<const char*> kBlessed[] = {{"Atk", "MAtk"}, {"Def", "MDef"}, {"MaxHp", "NowHp"}};
    int relives = today(server)["Relives"].toInt(), blessing = std::clamp(request.number(0), 1, 3);
    bool isTower = fight(server)["Kind"].toInt() == BattleKind::Tower;
    if (!fight(server).isRecord()) return server.push(19004, NoFight);
    if (isTower && relives >= kRelivesADay) return server.push(19004, OverLimit);
    if (!spend(server, "Money", kRelivePrice)) return server.push(19004, NoCrystals);
    if (isTower) today(server).set("Relives", relives + 1);
    Value armies = Value::list();
    for (const Value& army : ownFighters(server))
        if (!army["IsPet"].toBool()) armies.push(army);
    for (const Value& army : armies)
        for (const char* stat : kBlessed[blessing - 1]) army.set(stat, int(army[stat].toInt() * kBlessing));
    reviveFighters(server, armies);
}

// Rewards ----------------------------------------------------------------------------------------------------------

/// The goods for a victory, without what the monsters have dropped. Those of the guild's raid are in its chests.
Value prize(GameServer& server, const Value& now)
{
    int kind = now["Kind"].toInt();
    Value goods = kind == BattleKind::Tower ? floorGoods(server, kTowerChapter, now["Number"].toInt()) : Value::list();
    for (const Value& won : server.data("fights")["kinds"][std::to_string(kind)]["Wins"])
        goods.push(server.goods(won["goods"].toInt(), won["Num"].toInt() * std::max(1, now["Number"].toInt())));
    if (kind == BattleKind::MaterialRaid) goods.push(server.goods(captainsRecastStone(server), 2));
    return goods;
}

/// The goods that the report lists: the prize and, as far as there is room, what the monsters have dropped.
Value listed(const Value& prize, const Value& drops)
{
    constexpr int kRoom = 7;
    Value all = prize.copy();
    for (const Value& goods : drops) all.push(goods);
    all = mergeByKind(all);
    while (all.size() > kRoom) all.removeAt(kRoom);
    return all;
}

/// The stage that a street belongs to; 0 if the player has completed it before. The end of the story counts as a stage,
/// too, although it isn't on a map.
int newStage(GameServer& server, const Value& street, bool isElite)
{
    int stage = street["GroupCityStreetId"].toInt();
    bool isOnMap = server.row("SELECT NeedPH FROM citystreet WHERE Id = :id", {{"id", stage}})["NeedPH"].toInt() > 0;
    bool isStage = isOnMap || server.data("fights")["stages"][std::to_string(stage)]["IsStage"].toBool();
    return isStage && !stars(server, stage, isElite) ? stage : 0;
}

/// Notes that a street was cleared. False if it had been before.
bool notePassed(GameServer& server, const Value& street, bool isElite)
{
    std::string mark = "Passed " + street["Id"].toText() + (isElite ? " elite" : "");
    Value stages = featureState(server, "Stages");
    bool isFirst = !stages[mark].toBool();
    stages.set(mark, true);
    return isFirst;
}

/// The extra reward at the last street of a stage. `stage` is 0 if none is due.
Value firstGoods(GameServer& server, const Value& street, int stage)
{
    Value list = Value::list();
    if (!street["IsLast"].toBool() || !stage) return list;
    Value row = server.row("SELECT GoodsArr_Pick FROM streetgoods_as WHERE CityStreetId = :id", {{"id", stage}});
    for (const std::string& entry : split(row["GoodsArr_Pick"].text(), "|")) { // name, picture, place, count
        std::vector<std::string> fields = split(entry, ",");
        if (int id = fields.size() > 3 ? goodsWithPic(server, fields[1]) : 0)
            list.push(server.goods(id, Value(fields[3]).toInt()));
    }
    return list;
}

/// The elite stage whose extra reward is due now, which is noted as paid; 0 if it already was or the goal isn't
/// reached.
int claimExtra(GameServer& server, const Value& street, bool isCleared, int combo)
{
    std::string stage = street["GroupCityStreetId"].toText(), mark = "Extra " + stage;
    Value stages = featureState(server, "Stages");
    if (!isGoalReached(server, combo) || !isCleared || !street["IsLast"].toBool() || stages[mark].toBool()) return 0;
    stages.set(mark, true);
    return Value(stage).toInt();
}

// The result -------------------------------------------------------------------------------------------------------

/// Marks the beaten monsters, who stay away until the player has been in a town. True if none is left in the street.
bool clearStreet(GameServer& server, const Value& now)
{
    Value beaten = outing(server)["Beaten"];
    bool isEmpty = true;
    for (const Value& place :
         server.tables.query("SELECT Id FROM citylayout WHERE CityStreetId = :street AND ResSortId = 10",
                             Value::record({{"street", now["Street"]}}))) {
        if (now["Place"].isAbsent() || now["Place"] == place["Id"]) beaten.set(place["Id"].toText(), now["Street"]);
        isEmpty &= beaten.has(place["Id"].toText());
    }
    return isEmpty;
}

/// In a guild challenge the client always reports a victory. The result follows from the remaining HP, the player's
/// side first.
bool isWon(const Value& now, const Request& request)
{
    if (now["Kind"].toInt() != BattleKind::GuildChallenge) return request.number(0) == 1;
    auto own = split(request.field(7), ",");
    return own.size() > 1 && Value(own[1]).toInt() > 0;
}

/// Some fights end without a report, for example those with a single monster in a street. Their gold and experience are
/// shown in a panel above the street.
bool isReportSeen(const Value& now, const Value& street)
{
    constexpr int kUnseen[] = {BattleKind::Story, BattleKind::Invasion, BattleKind::Maze, BattleKind::Guide,
                               BattleKind::TeamRaid};
    if (street.isRecord()) return street["IsLast"].toBool() && now["Place"].isAbsent();
    return std::ranges::find(kUnseen, now["Kind"].toInt()) == std::end(kUnseen);
}

/// How a fight has ended. The street is its row; it is cleared when no monster is left in it.
struct Ending {
    Value street;
    bool won = false, isElite = false, isCleared = false;
    int stars = 0;
};

/// Makes the report, to which the features that opened the fight add. What it pays only once is noted as paid.
Value makeReport(GameServer& server, const Value& now, const Ending& end, const Request& request)
{
    constexpr int kFirstTime = 20; // a street gives more experience then
    int kind = now["Kind"].toInt(), lv = now["Lv"].toInt();
    bool isRaid = kind == BattleKind::ExpRaid || kind == BattleKind::MaterialRaid || kind == BattleKind::RaceRaid;
    int stage = end.isCleared ? newStage(server, end.street, end.isElite) : 0;
    int rewarded = end.isElite ? claimExtra(server, end.street, end.isCleared, request.number(1)) : stage;
    Value report = reliveOffer(server);
    report.merge(Value::record({{"IsBackCity", true},
                                {"GoodsList", end.won ? prize(server, now) : Value::list()},
                                {"GoodsListFirst", firstGoods(server, end.street, rewarded)},
                                {"Exp", 0},
                                {"GameMoney", 0},
                                {"Rank", end.won ? end.stars : 0}}));
    if (end.won && isRaid) report.set("StreetId", 0); // the heroes go home with the HP that they have
    int times = stage && notePassed(server, end.street, end.isElite) ? kFirstTime : 1;
    for (const Pay& pay : kPays)
        if (end.won && pay.kind == kind)
            report.merge(Value::record({{"Exp", pay.exp * lv * times}, {"GameMoney", pay.gold * lv}}));
    if (kind == BattleKind::ExpRaid) // plus what the fight's counter has shown
        report.set("Exp", report["Exp"].toInt() + now["Gathered"].toInt());
    if (kind == BattleKind::RaceRaid) // what the player has collected
        report.set("GameMoney", std::clamp(request.number(2), 0, now["Most"].toInt()));
    if (end.isCleared && end.street["IsLast"].toBool())
        for (const Value& goods : stageDrops(server, end.street["GroupCityStreetId"].toInt(), end.isElite))
            report["GoodsList"].push(goods);
    return report;
}

/// Sends the fight's report and gives the player what it lists.
void payOut(GameServer& server, const Value& now, bool isSeen)
{
    Value report = now["Report"], goods = report["GoodsList"];
    int gold = report["GameMoney"].toInt(), exp = report["Exp"].toInt();
    report.set("GoodsList", listed(goods, now["Drops"]));
    for (const char* list : {"GoodsList", "GoodsListFirst"})
        if (report[list].empty()) report.remove(list);
    server.push(19000, report);
    if (!isSeen && gold + exp > 0) server.push(20095, Value::record({{"Exp", exp}, {"GameMoney", gold}}));

    gain(server, now["Drops"], Told::ByReport); // the fight has shown how they were picked up
    earn(server, "ArenaDot", report["ArenaDot"].toInt());
    for (const Value& first : report["GoodsListFirst"]) goods.push(first);
    gain(server, goods, isSeen ? Told::ByReport : Told::Yes);
    gain(server, withPay(server, Value::list(), gold, exp), isSeen ? Told::ByReport : Told::Silently);
}

void settle(GameServer& server, const Value& now, const Request& request)
{
    int street = now["Street"].toInt();
    Ending end{.street = server.row("SELECT * FROM citystreet WHERE Id = :id", {{"id", street}}),
               .won = isWon(now, request),
               .isElite = isEliteRun(server, street)};
    if (!end.won && now.has("BeatenLv")) { // a stage of the guild's raid was lost, but not those before it
        now.set("Lv", now["BeatenLv"]);
        end.won = true;
    }
    end.isCleared = end.won && street && clearStreet(server, now);
    end.stars = end.isElite ? std::clamp(request.number(8), 0, 3) : 3;
    now.set("Report", makeReport(server, now, end, request));
    fightEnded(server, now["Kind"].toInt(), now["Number"].toInt(), end.won); // may add to the report
    payOut(server, now, isReportSeen(now, end.street));
    if (end.isCleared) streetCleared(server, street, end.stars);
}

void result(GameServer& server, const Request& request)
{
    constexpr int kNoFight = -1;
    Value now = fight(server);
    server.player.set("Anger", request.number(4));
    if (request.number(1) < 0) return server.push(19000, reliveOffer(server)); // the player has left a trial
    if (!now.isRecord()) return server.push(19002, kNoFight);
    if (now["Report"].isRecord()) return server.push(19000, now["Report"]);
    settle(server, now, request);
}

// Between the stages of the guild's raid ---------------------------------------------------------------------------

constexpr int kTeamRaidChapter = 27, kTeamRaidStages = 3, kChestPrice = 30;

void showRaidStage(GameServer& server, const Request&)
{
    int stage = std::max(1, fight(server)["Number"].toInt());
    server.push(19101, Value::record({{"NeeMeony", kChestPrice},
                                      {"NowHard", stage},
                                      {"MaxHard", kTeamRaidStages},
                                      {"NeedPower", 4000 * (stage + 1)}}));
}

/// Each chest of a stage can be opened once. The client subtracts the price by itself, so the answer is sent first.
void openChest(GameServer& server, const Request& request)
{
    enum { Opened = 0, NoCrystals = -1, Already = -2 };
    bool isPaid = request.number(0);
    std::string mark = (isPaid ? "Paid " : "Free ") + fight(server)["Number"].toText();
    if (fight(server)["Kind"].toInt() != BattleKind::TeamRaid || fight(server)[mark].toBool())
        return server.push(19102, Already);
    if (isPaid && server.player["Money"].toInt() < kChestPrice) return server.push(19102, NoCrystals);
    fight(server).set(mark, true);
    fightCost(server).clear();
    server.push(19102, Opened);
    if (isPaid) spend(server, "Money", kChestPrice);
    gain(server, floorGoods(server, kTeamRaidChapter, fight(server)["Number"].toInt()));
}

const Answers results{
    {19001, offerRelive}, {19002, result}, {19004, relive}, {19101, showRaidStage}, {19102, openChest}};

} // namespace

Value floorGoods(GameServer& server, int chapter, int floor)
{
    Value row = server.row("SELECT GoodsArr_Down FROM chaptergoods_as WHERE ChapterId = :chapter AND Hard = :floor",
                           {{"chapter", chapter}, {"floor", floor}});
    return dropsOf(server, row["GoodsArr_Down"].text());
}

Value fightReport(GameServer& server)
{
    Value report = fight(server)["Report"];
    return report.isRecord() ? report : Value::record();
}
