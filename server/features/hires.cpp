// Heroes for hire: the player's own in the guild's camp, and others' for dungeons, checkpoints and the guild's raid.
#include "server/Tasks.h"

#include "platform/time/Clock.h"

namespace
{

constexpr int kOffers = 12;

Value offer(Peer& peer, const Value& hero)
{
    int power = hero["Power"].toInt() + hero["SkillPower"].toInt();
    return Value::record({{"Id", hero["Id"]},
                          {"HeroId", hero["Id"]},
                          {"UserId", hero["UserId"]},
                          {"RoleId", hero["RoleId"]},
                          {"HeroName", hero["Name"]},
                          {"Name", hero["Name"]},
                          {"Lv", hero["Lv"]},
                          {"Power", power},
                          {"FashionId", hero["FashionId"]},
                          {"NeedGameMoney", power * 2},
                          {"IsDeal", false}});
}

/// Heroes of online players, up to eight levels above the player, the strongest first.
Value offers(Peer& peer)
{
    Value list = Value::list();
    int lv = peer.player["UserLv"].toInt() + 8;
    for (const Value& other : people(peer))
        if (other["Online"].toBool() && other["Lv"].toInt() <= lv && list.size() < kOffers)
            list.push(offer(peer, other["Heroes"][0]));
    return list;
}

/// The hero behind an offer.
Value lent(Peer& peer, int id) { return find(person(peer, id / 10)["Heroes"], "Id", id); }

void listHires(Peer& peer, const Request&) { peer.push(18000, offers(peer)); }

// The player's own hero in the guild's camp -------------------------------------------------------

/// The player's hero in the camp and what he has earned there; absent if there is none.
Value mercenary(Peer& peer)
{
    Value now = part(peer, "Mercenary"), own = hero(peer, now["Id"].toInt());
    if (own.isAbsent()) return {};
    int minutes = int((Clock::unixSeconds() - now["Since"].toReal()) / 60);
    Value record = offer(peer, own);
    record.merge(Value::record({{"UserId", peer.player["UserId"]},
                                {"Name", peer.player["UserName"]},
                                {"HeroName", peer.player["UserName"]},
                                {"TimerNum", minutes},
                                {"TimeGameMoney", minutes * 10},
                                {"HelpGameMoney", minutes / 30 * 500},
                                {"GuildNum", minutes / 10}}));
    return record;
}

void listCamp(Peer& peer, const Request&)
{
    Value list = Value::list();
    if (Value own = mercenary(peer); own.isRecord()) list.push(own);
    for (const Value& member : ownGuild(peer)["Members"])
        if (Value other = person(peer, member["UserId"].toInt()); other.isRecord() && list.size() < kOffers)
            list.push(offer(peer, other["Heroes"][0]));
    peer.push(13014, list);
}

void sendToCamp(Peer& peer, const Request& request)
{
    enum { Done = 0, InTeam = -1, Already = -2, NoGuild = -3 };
    Value sent = hero(peer, request.number(0));
    int status = ownGuild(peer).isAbsent()                         ? int(NoGuild)
                 : mercenary(peer).isRecord()                      ? int(Already)
                 : sent.isAbsent() || sent["Position"].toInt() > 0 ? int(InTeam)
                                                                   : int(Done);
    peer.push(13017, status);
    if (status != Done) return;
    part(peer, "Mercenary").merge(Value::record({{"Id", sent["Id"]}, {"Since", Clock::unixSeconds()}}));
    peer.push(13019, Value::list({mercenary(peer)}));
}

/// Ends the hero's duty in the camp and pays what he has earned.
void endDuty(Peer& peer, const Value& own)
{
    part(peer, "Mercenary").set("Id", 0);
    int gold = own["TimeGameMoney"].toInt() + own["HelpGameMoney"].toInt(), points = own["GuildNum"].toInt();
    if (gold) gain(peer, peer.goods(Purse::Gold, gold));
    if (points) gain(peer, peer.goods(Purse::GuildPoints, points));
}

void callBack(Peer& peer, const Request&)
{
    enum { Done = 0, NoneThere = -1 };
    Value own = mercenary(peer);
    if (own.isAbsent()) {
        say(peer, "您没有派遣英雄");
        return peer.push(13016, NoneThere);
    }
    peer.push(13016, Done);
    endDuty(peer, own);
}

void showDetails(Peer& peer, const Request& request)
{
    int id = request.number(0);
    Value shown = hero(peer, id).isRecord() ? hero(peer, id) : lent(peer, id);
    if (shown.isAbsent()) return;
    Value record = fighter(peer, shown);
    record.set("SkillList", record["SkillInfos"]);
    peer.push(13018, record);
}

// Hundred duels: five checkpoints, from weaker to stronger than the player ------------------------

Value hundred(Peer& peer) { return part(peer, "Hundred"); }

void listRivals(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& guild : guilds(peer)) {
        if (guild["Id"] == peer.player["UserGuildId"]) continue;
        double sum = 0;
        for (const Value& member : guild["Members"]) sum += person(peer, member["UserId"].toInt())["Lv"].toReal();
        list.push(Value::record({{"Id", guild["Id"]},
                                 {"Name", guild["Name"]},
                                 {"AvgLv", sum / std::max(1, guild["Members"].size())},
                                 {"GuildLv", guild["Lv"]},
                                 {"IconId", guild["IconId"]}}));
    }
    peer.push(13020, list);
}

void challengeGuild(Peer& peer, const Request& request)
{
    constexpr double kStrength[] = {0.5, 0.7, 0.9, 1.1, 1.3};
    Value guild = find(guilds(peer), "Id", request.number(0)), points = Value::list(), leader = captain(peer);
    if (!today(peer)["Hundred"].toBool() && guild.isRecord()) {
        for (double strength : kStrength) {
            int lv = int(leader["Lv"].toInt() * strength);
            Value best;
            for (const Value& other : people(peer))
                if (best.isAbsent() || std::abs(other["Lv"].toInt() - lv) < std::abs(best["Lv"].toInt() - lv))
                    best = other;
            points.push(offer(peer, best["Heroes"][0]));
            points.back().merge(Value::record({{"Id", points.size()}, {"Order", points.size()}, {"IsRec", false}}));
        }
        hundred(peer).merge(Value::record(
            {{"GuildName", guild["Name"]}, {"GuildVs100List", points}, {"Fallen", Value::list()}, {"Hired", Value()}}));
        today(peer).set("Hundred", true);
    } else if (guild["Name"] != hundred(peer)["GuildName"]) {
        say(peer, "今日的对手是【" + hundred(peer)["GuildName"].text() + "】");
    }
    peer.push(13021, 0);
}

void showCheckpoints(Peer& peer, const Request&) { peer.push(13022, hundred(peer)); }

/// The record of a hero for the checkpoints: the player's own, or the hired one.
Value stateOf(Peer& peer, const Value& hero, bool isHired)
{
    return Value::record({{"RoleId", hero["RoleId"]},
                          {"Id", hero["Id"]},
                          {"HeroId", hero["Id"]},
                          {"IsNpc", isHired},
                          {"IsDeal", hundred(peer)["Fallen"].indexOf(hero["Id"]) >= 0}});
}

void listStates(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& own : peer.player["RoleList"]) list.push(stateOf(peer, own, false));
    if (Value hired = hundred(peer)["Hired"]; hired.isRecord()) list.push(stateOf(peer, hired, true));
    peer.push(18001, list);
}

/// A hired hero is paid once, for all checkpoints.
void attack(Peer& peer, const Request& request)
{
    enum { Fallen = -1, NotOpen = -2, TooPoor = -3 };
    int id = request.number(0);
    Value now = hundred(peer), point = find(now["GuildVs100List"], "Id", request.number(2)), chosen = hero(peer, id);
    if (point.isAbsent() || point["IsDeal"].toBool()) return peer.push(18003, NotOpen);
    if (now["Fallen"].indexOf(id) >= 0) return peer.push(18003, Fallen);
    if (request.number(1) == 1) {
        chosen = now["Hired"]["Id"].toInt() == id ? now["Hired"] : hireHero(peer, id);
        if (chosen.isAbsent()) return peer.push(18003, TooPoor);
        now.set("Hired", chosen);
    }
    if (chosen.isAbsent()) return peer.push(18003, Fallen);
    now.set("Fighter", id);
    Value rival = person(peer, point["UserId"].toInt());
    pickOpponent(peer, BattleKind::GuildChallenge, rival, rival["Lv"].toInt(),
                 Value::list({rival["Heroes"][0]["RoleId"]}));
    pickTeam(peer, Value::list({chosen}));
    peer.push(18003, BattleKind::GuildChallenge * 100 + point["Order"].toInt());
}

void checkpointEnded(Peer& peer, int order, bool won)
{
    Value now = hundred(peer), point = find(now["GuildVs100List"], "Order", order);
    if (won && point.isRecord()) point.set("IsDeal", true);
    if (!won && now["Fallen"].isList()) now["Fallen"].push(now["Fighter"]);
    did(peer, TaskSort::ID_43_Hundred);
}

void openChest(Peer& peer, const Request& request)
{
    Value point = find(hundred(peer)["GuildVs100List"], "Id", request.number(0));
    if (point["IsRec"].toBool()) return; // repeated after a lost connection
    if (!point["IsDeal"].toBool()) return say(peer, "该宝箱还不能领取");
    point.set("IsRec", true);
    int order = point["Order"].toInt();
    gain(peer, Value::list({peer.goods(Purse::Gold, 2000 * order), peer.goods(Purse::GuildPoints, 20 * order),
                            peer.goods(42, (order + 1) / 2)}));
}

// The guild's raid --------------------------------------------------------------------------------

/// The captain is the player's own, two partners are hired.
Value raid(Peer& peer)
{
    Value raid = part(peer, "GuildRaid");
    if (!raid["Partners"].isList())
        raid.merge(Value::record({{"Captain", captain(peer)["RoleId"]}, {"Partners", Value::list()}}));
    return raid;
}

int raidsLeft(Peer& peer) { return 2 - today(peer)["GuildRaids"].toInt(); }

void showRaid(Peer& peer, const Request&)
{
    Value team = Value::list({offer(peer, heroOfClass(peer, raid(peer)["Captain"].toInt()))});
    team[0].set("Position", 0);
    for (const Value& partner : raid(peer)["Partners"]) team.push(partner);
    peer.push(13600, Value::record({{"HitNum", raidsLeft(peer)}, {"ChapterId", 27}, {"HeroList", team}}));
}

/// Removes the partner of this class, since the team has only one of each.
void dismiss(Peer& peer, const Value& roleId)
{
    Value partners = raid(peer)["Partners"];
    if (Value same = find(partners, "RoleId", roleId); same.isRecord()) partners.removeAt(partners.indexOf(same));
}

void listPartners(Peer& peer, const Request&) { peer.push(13601, offers(peer)); }

void invite(Peer& peer, const Request& request)
{
    enum { Done = 0, Already = -1, Full = -2, NotThere = -3, TooPoor = -4 };
    Value partners = raid(peer)["Partners"], chosen = find(offers(peer), "Id", request.number(0));
    int place = request.number(1);
    if (chosen.isAbsent()) return peer.push(13602, NotThere);
    if (find(partners, "Id", chosen["Id"]).isRecord()) return peer.push(13602, Already);
    if (place < 1 || place > 2) return peer.push(13602, Full);
    if (!spend(peer, "GameMoney", chosen["NeedGameMoney"].toInt())) return peer.push(13602, TooPoor);
    if (Value old = find(partners, "Position", place); old.isRecord()) partners.removeAt(partners.indexOf(old));
    dismiss(peer, chosen["RoleId"]);
    chosen.set("Position", place);
    partners.push(chosen);
    peer.push(13602, Done);
}

void changeCaptain(Peer& peer, const Request& request)
{
    bool isOwn = heroOfClass(peer, request.number(0)).isRecord();
    if (isOwn) {
        dismiss(peer, request.number(0));
        raid(peer).set("Captain", request.number(0));
    } else {
        say(peer, "您还没有这位英雄");
    }
    peer.push(13604, isOwn ? 0 : -1);
}

void beginRaid(Peer& peer, const Request&)
{
    constexpr int kRefused = -1;
    if (ownGuild(peer).isAbsent() || raidsLeft(peer) < 1) {
        say(peer, ownGuild(peer).isAbsent() ? "您还没有加入公会" : "今日挑战次数已用完");
        return peer.push(13603, kRefused);
    }
    Value team = Value::list({raid(peer)["Captain"]});
    for (const Value& partner : raid(peer)["Partners"]) team.push(lent(peer, partner["Id"].toInt()));
    pickTeam(peer, team);
    peer.push(13603, BattleKind::TeamRaid * 100 + 1);
}

void raidEnded(Peer& peer, int, bool won)
{
    raid(peer)["Partners"].clear();
    earn(peer, "guildPoints", won ? 50 : 10);
    did(peer, TaskSort::ID_42_TeamRaid);
}

const FightBegin raidBegin{BattleKind::TeamRaid, [](Peer& peer) { countToday(peer, "GuildRaids"); }};
const FightEnd hundredEnd{BattleKind::GuildChallenge, checkpointEnded}, raidEnd{BattleKind::TeamRaid, raidEnded};
const Answers hires{
    {13014, listCamp},      {13016, callBack},       {13017, sendToCamp},      {13018, showDetails},
    {13020, listRivals},    {13021, challengeGuild}, {13022, showCheckpoints}, {13026, openChest},
    {13600, showRaid},      {13601, listPartners},   {13602, invite},          {13603, beginRaid},
    {13604, changeCaptain}, {18000, listHires},      {18001, listStates},      {18003, attack},
};

} // namespace

void leaveCamp(Peer& peer, const Value& hero)
{
    Value own = mercenary(peer);
    if (!(own["Id"] == hero["Id"])) return;
    endDuty(peer, own);
    say(peer, "他已从公会营地归队");
}

Value hireHero(Peer& peer, int id)
{
    Value chosen = find(offers(peer), "Id", id);
    bool isPaid = chosen.isRecord() && spend(peer, "GameMoney", chosen["NeedGameMoney"].toInt());
    return isPaid ? deepCopy(lent(peer, id)) : Value();
}
