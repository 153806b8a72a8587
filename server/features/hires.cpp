// Heroes for hire: the player's own in the guild's camp, and others' for dungeons, checkpoints and the guild's raid.
#include "server/Features.h"

#include "platform/time/Clock.h"

namespace
{

constexpr int kOffers = 12;
constexpr int kOffer = 500000; ///< the id of an offer is that of its hero and this

Value offer(const Value& hero)
{
    int power = powerOf(hero);
    // Hero 1234 with a power of 1500 is offered as 501234 for 3000 gold. HeroId keeps the plain
    // id, which is what hero() and the "Fallen" list work with.
    return Value::record({{"Id", hero["Id"].toInt() + kOffer},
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

/// Heroes of online players, up to eight levels above the player, the strongest first. The one whom the player has
/// hired for the checkpoints stays in the list when the player's level rises.
Value offers(GameServer& server)
{
    Value list = Value::list(), hired = featureState(server, "Hundred")["Hired"];
    int lv = server.player["UserLv"].toInt() + 8;
    for (const Value& other : people(server)) {
        bool isOffered = other["Online"].toBool() && other["Lv"].toInt() <= lv && list.size() < kOffers;
        // The hired hero is added even if his owner is offline, too high in level or beyond the
        // twelfth place. What a player offers is his first hero.
        if (isOffered || other["Heroes"][0]["Id"] == hired["Id"]) list.push(offer(other["Heroes"][0]));
    }
    return list;
}

/// The hero behind an offer.
Value lent(GameServer& server, int offer)
{
    // Takes the id of an offer or of a hero: 501234 and 1234 both give 1234. The owner is found by
    // dropping the last digit, here player 123, so hero ids have to be built that way and stay
    // below kOffer.
    int id = offer % kOffer;
    return find(person(server, id / 10)["Heroes"], "Id", id);
}

/// The records with nothing but these keys.
Value told(const Value& heroes, const char* keys)
{
    Value list = Value::list();
    for (const Value& hero : heroes) {
        list.push(Value::record());
        // A missing key is left out rather than sent empty, so one list of keys can serve records
        // of different kinds, as kCamp does.
        for (const std::string& key : split(keys, " "))
            if (hero.has(key)) list.back().set(key, hero[key]);
    }
    return list;
}

void listHires(GameServer& server, const Request&)
{
    server.push(18000, told(offers(server), "Id UserId HeroId RoleId HeroName Lv Power NeedGameMoney"));
}

// The player's own hero in the guild's camp -------------------------------------------------------

/// The player's hero in the camp and what he has earned there; absent if there is none.
Value mercenary(GameServer& server)
{
    // endDuty() sets the id to 0, which finds no hero; that is how an empty camp looks.
    Value now = featureState(server, "Mercenary"), own = hero(server, now["Id"].toInt());
    if (own.isAbsent()) return {};
    int minutes = std::max(0, int((Clock::unixSeconds() - now["Since"].toReal()) / 60)); // the clock may be set back
    Value record = offer(own);
    // After 65 minutes this gives 650 gold for the time, 1000 for helping and 6 points. The
    // division by 30 comes first, so just full half hours pay: 65 / 30 is 2, times 500.
    record.merge(Value::record({{"UserId", server.player["UserId"]},
                                {"Name", server.player["UserName"]},
                                {"HeroName", server.player["UserName"]},
                                {"TimerNum", minutes},
                                {"TimeGameMoney", minutes * 10},
                                {"HelpGameMoney", minutes / 30 * 500},
                                {"GuildNum", minutes / 10}}));
    return record;
}

constexpr const char* kCamp = "Id UserId RoleId HeroName Lv TimerNum TimeGameMoney HelpGameMoney GuildNum";

void listCamp(GameServer& server, const Request&)
{
    Value list = Value::list();
    if (Value own = mercenary(server); own.isRecord()) list.push(own);
    // Members who aren't found are passed over. Their offers carry no earnings, so told() sends
    // those fields for the player's own hero alone.
    for (const Value& member : ownGuild(server)["Members"])
        if (Value other = person(server, member["UserId"].toInt()); other.isRecord() && list.size() < kOffers)
            list.push(offer(other["Heroes"][0]));
    server.push(13014, told(list, kCamp));
}

void sendToCamp(GameServer& server, const Request& request)
{
    enum { Done = 0, InTeam = -1, Already = -2, NoGuild = -3 };
    Value sent = hero(server, request.number(0));
    // The first failing test decides. An unknown hero is answered like one who is in the team.
    int status = ownGuild(server).isAbsent()                       ? int(NoGuild)
                 : mercenary(server).isRecord()                    ? int(Already)
                 : sent.isAbsent() || sent["Position"].toInt() > 0 ? int(InTeam)
                                                                   : int(Done);
    if (status == Done) {
        // Has to be stored before mercenary() is called below, since it builds the record from
        // this state.
        featureState(server, "Mercenary").merge(Value::record({{"Id", sent["Id"]}, {"Since", Clock::unixSeconds()}}));
        server.push(13019, told(Value::list({mercenary(server)}), kCamp));
    }
    server.push(13017, status);
}

/// Ends the hero's duty in the camp and pays what he has earned.
void endDuty(GameServer& server, const Value& own)
{
    // The wages come from `own`, which callers got from mercenary() beforehand; after this line
    // mercenary() finds nobody, so the duty can't be paid twice.
    featureState(server, "Mercenary").set("Id", 0);
    int gold = own["TimeGameMoney"].toInt() + own["HelpGameMoney"].toInt(), points = own["GuildNum"].toInt();
    // Zero amounts are skipped: less than a minute earns no gold, less than ten minutes no points.
    if (gold) gain(server, server.goods(GoodsId::Gold, gold));
    if (points) gain(server, server.goods(GoodsId::GuildPoints, points));
}

void callBack(GameServer& server, const Request&)
{
    enum { Done = 0, NoneThere = -1 };
    Value own = mercenary(server);
    if (own.isAbsent()) {
        showMessage(server, "您没有派遣英雄");
        return server.push(13016, NoneThere);
    }
    server.push(13016, Done);
    endDuty(server, own);
}

void showDetails(GameServer& server, const Request& request)
{
    // Accepts offers and plain hero ids alike. The player's own heroes are tried first, then those
    // of others.
    int id = request.number(0) % kOffer;
    Value shown = hero(server, id).isRecord() ? hero(server, id) : lent(server, id);
    if (shown.isAbsent()) return;
    Value record = fighter(server, shown);
    record.set("SkillList", record["SkillInfos"]);
    server.push(13018, record);
}

// Hundred duels: five checkpoints, from weaker to stronger than the player ------------------------

Value hundred(GameServer& server) { return featureState(server, "Hundred"); }

void listRivals(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& guild : guilds(server)) {
        if (guild["Id"] == server.player["UserGuildId"]) continue;
        double sum = 0;
        for (const Value& member : guild["Members"]) sum += person(server, member["UserId"].toInt())["Lv"].toReal();
        // The divisor is at least 1, so a guild without members gets an average of 0 instead of a
        // division by zero.
        list.push(Value::record({{"Id", guild["Id"]},
                                 {"Name", guild["Name"]},
                                 {"AvgLv", sum / std::max(1, guild["Members"].size())},
                                 {"GuildLv", guild["Lv"]},
                                 {"IconId", guild["IconId"]}}));
    }
    server.push(13020, list);
}

/// Opens the chest of a beaten checkpoint.
void open(GameServer& server, const Value& point)
{
    int order = point["Order"].toInt();
    // openChest() and challengeGuild() test this mark before they call here, so a chest pays once.
    point.set("IsRec", true);
    // Checkpoint 3 gives 6000 gold, 60 points and 2 stones. The halves are rounded up, so the five
    // chests hold 1, 1, 2, 2 and 3 stones.
    gain(server, Value::list({server.goods(GoodsId::Gold, 2000 * order), server.goods(GoodsId::GuildPoints, 20 * order),
                              server.goods(GoodsId::RefiningStone, (order + 1) / 2)}));
}

void challengeGuild(GameServer& server, const Request& request)
{
    constexpr double kStrength[] = {0.5, 0.7, 0.9, 1.1, 1.3};
    Value guild = find(guilds(server), "Id", request.number(0)), points = Value::list(), leader = captain(server);
    // The checkpoints are set up once a day, for an existing guild. Later requests keep them and
    // at most get a message naming today's rival.
    if (!today(server)["Hundred"].toBool() && guild.isRecord()) {
        // Beaten checkpoints with closed chests are paid out now, since the list that holds them
        // is replaced below.
        for (const Value& former : hundred(server)["GuildVs100List"])
            if (former["IsDeal"].toBool() && !former["IsRec"].toBool()) open(server, former); // its map is gone now
        for (double strength : kStrength) {
            // A captain at level 30 meets rivals of about level 15 at the first checkpoint and 39
            // at the last.
            int lv = int(leader["Lv"].toInt() * strength);
            Value best;
            // Takes the nearest level; on a tie the earlier player stays. The search covers
            // everyone in people(), so the guild gives just its name, and one player can hold
            // several checkpoints.
            for (const Value& other : people(server))
                if (best.isAbsent() || std::abs(other["Lv"].toInt() - lv) < std::abs(best["Lv"].toInt() - lv))
                    best = other;
            points.push(offer(best["Heroes"][0]));
            // The size after the push numbers the checkpoints from 1 to 5 and replaces the offer's
            // own Id. IsDeal is false already, from offer().
            points.back().merge(Value::record({{"Id", points.size()}, {"Order", points.size()}, {"IsRec", false}}));
        }
        // A new round begins with nobody fallen and nobody hired, so a hero paid for in the last
        // round has to be paid again.
        hundred(server).merge(Value::record(
            {{"GuildName", guild["Name"]}, {"GuildVs100List", points}, {"Fallen", Value::list()}, {"Hired", Value()}}));
        today(server).set("Hundred", true);
    } else if (guild["Name"] != hundred(server)["GuildName"]) {
        showMessage(server, "今日的对手是【" + hundred(server)["GuildName"].text() + "】");
    }
    server.push(13021, 0);
}

void showCheckpoints(GameServer& server, const Request&)
{
    Value now = hundred(server);
    Value points = told(now["GuildVs100List"], "Id Order IsDeal IsRec HeroName RoleId Lv Power");
    server.push(13022, Value::record({{"GuildName", now["GuildName"]}, {"GuildVs100List", points}}));
}

/// The record of a hero for the checkpoints: the player's own, or the hired one.
Value stateOf(GameServer& server, const Value& hero, bool isHired)
{
    // A hired hero gets the id of his offer, which keeps him apart from the player's own. IsDeal
    // here says that he has fallen; "Fallen" holds plain ids.
    return Value::record({{"RoleId", hero["RoleId"]},
                          {"Id", hero["Id"].toInt() + (isHired ? kOffer : 0)},
                          {"HeroId", hero["Id"]},
                          {"IsNpc", isHired},
                          {"IsDeal", hundred(server)["Fallen"].indexOf(hero["Id"]) >= 0}});
}

void listStates(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& own : server.player["RoleList"]) list.push(stateOf(server, own, false));
    if (Value hired = hundred(server)["Hired"]; hired.isRecord()) list.push(stateOf(server, hired, true));
    server.push(18001, list);
}

/// A hired hero is paid once, for all checkpoints.
void attack(GameServer& server, const Request& request)
{
    enum { Fallen = -1, NotOpen = -2, TooPoor = -3 };
    // Reduced to the plain id, the form in which "Fallen" and the hired hero are kept.
    int id = request.number(0) % kOffer;
    Value now = hundred(server), point = find(now["GuildVs100List"], "Id", request.number(2)), hired = now["Hired"];
    if (point.isAbsent() || point["IsDeal"].toBool()) return server.push(18003, NotOpen);
    if (now["Fallen"].indexOf(id) >= 0) return server.push(18003, Fallen);
    bool isHired = request.number(1) == 1, isPaid = hired["Id"].toInt() == id;
    // Three sources: the player's own hero, the one already paid, or a fresh copy from
    // heroForHire(), which returns nothing if he isn't offered or the gold is short.
    Value chosen = !isHired ? hero(server, id) : isPaid ? hired : heroForHire(server, request.number(0));
    if (chosen.isAbsent()) return server.push(18003, isHired ? TooPoor : Fallen);
    Value rival = person(server, point["UserId"].toInt());
    // The rival is looked up again, so he fights with his present level and not with the one noted
    // when the checkpoints were set up.
    Value duel =
        duelWith(rival, BattleKind::GuildChallenge, rival["Lv"].toInt(), Value::list({rival["Heroes"][0]["RoleId"]}));
    // The order sits in the last two digits of the fight's number; checkpointEnded() gets an order
    // back to find the checkpoint.
    int fight = BattleKind::GuildChallenge * 100 + point["Order"].toInt();
    grantFight(server, fight, Value::record({{"Team", Value::list({chosen})}, {"Duel", duel}}), "GameMoney",
               isPaid ? 0 : chosen["NeedGameMoney"].toInt());
    server.push(18003, fight);
}

/// The hero who fights for the checkpoint.
Value duelist(GameServer& server) { return outing(server)["Team"][0]; }

void checkpointBegan(GameServer& server)
{
    Value fighter = duelist(server);
    // A hero found among the player's own costs nothing and needs no note; any other must be the
    // hired one.
    if (!fighter.isRecord() || hero(server, fighter["Id"].toInt()).isRecord()) return;
    // From now on attack() finds his id here, counts him as paid and asks a price of 0.
    hundred(server).set("Hired", fighter);
    fightCost(server).clear(); // he stays hired
}

void checkpointEnded(GameServer& server, int order, bool won)
{
    Value now = hundred(server), point = find(now["GuildVs100List"], "Order", order);
    // Opens the way to the chest and closes the checkpoint for attack().
    if (won && point.isRecord()) point.set("IsDeal", true);
    // A hero who loses is out for the remaining checkpoints, hired or not, until challengeGuild()
    // empties the list.
    if (!won && now["Fallen"].isList()) now["Fallen"].push(duelist(server)["Id"]);
    recordDeed(server, TaskSort::ID_43_Hundred);
}

void openChest(GameServer& server, const Request& request)
{
    Value point = find(hundred(server)["GuildVs100List"], "Id", request.number(0));
    if (point["IsRec"].toBool()) return; // repeated after a lost connection
    // An unknown id ends here too, since an absent checkpoint has no IsDeal.
    if (!point["IsDeal"].toBool()) return showMessage(server, "该宝箱还不能领取");
    open(server, point);
}

// The guild's raid --------------------------------------------------------------------------------

/// The captain is the player's own, two partners are hired.
Value raid(GameServer& server)
{
    // On first use the record gets the captain's class and an empty list. Others change it through
    // the returned value, so it has to be the stored one.
    Value raid = featureState(server, "GuildRaid");
    if (!raid["Partners"].isList())
        raid.merge(Value::record({{"Captain", captain(server)["RoleId"]}, {"Partners", Value::list()}}));
    return raid;
}

// Two raids a day. The count rises when a fight begins, through raidBegin, not when beginRaid()
// grants it.
int raidsLeft(GameServer& server) { return 2 - today(server)["GuildRaids"].toInt(); }

void showRaid(GameServer& server, const Request&)
{
    // The captain is kept as a class, so his level and power are read anew each time. He stands at
    // position 0, the partners at 1 and 2.
    Value team = Value::list({offer(heroOfClass(server, raid(server)["Captain"].toInt()))});
    team[0].set("Position", 0);
    for (const Value& partner : raid(server)["Partners"]) team.push(partner);
    team = told(team, "Position RoleId Name Lv Power FashionId");
    server.push(13600, Value::record({{"HitNum", raidsLeft(server)}, {"ChapterId", 27}, {"HeroList", team}}));
}

/// Removes the partner of this class, since the team has only one of each.
void dismiss(GameServer& server, const Value& roleId)
{
    Value partners = raid(server)["Partners"];
    if (Value same = find(partners, "RoleId", roleId); same.isRecord()) partners.removeAt(partners.indexOf(same));
}

void listPartners(GameServer& server, const Request&)
{
    server.push(13601, told(offers(server), "Id RoleId Name Lv Power FashionId NeedGameMoney"));
}

void invite(GameServer& server, const Request& request)
{
    enum { Done = 0, Already = -1, Full = -2, NotThere = -3, TooPoor = -4 };
    // offers() builds new records, so the position set below doesn't touch the owner's hero.
    Value partners = raid(server)["Partners"], chosen = find(offers(server), "Id", request.number(0));
    int place = request.number(1);
    if (chosen.isAbsent()) return server.push(13602, NotThere);
    if (find(partners, "Id", chosen["Id"]).isRecord()) return server.push(13602, Already);
    if (place < 1 || place > 2) return server.push(13602, Full);
    // Paid after all the checks and before the team changes, so a refusal costs nothing and leaves
    // the partners as they were.
    if (!spend(server, "GameMoney", chosen["NeedGameMoney"].toInt())) return server.push(13602, TooPoor);
    // Up to two partners can go: the one at this place and, through dismiss(), one of the same
    // class at the other. Inviting a second hero of the class at place 1 to place 2 leaves him
    // alone.
    if (Value old = find(partners, "Position", place); old.isRecord()) partners.removeAt(partners.indexOf(old));
    dismiss(server, chosen["RoleId"]);
    chosen.set("Position", place);
    partners.push(chosen);
    server.push(13602, Done);
}

void changeCaptain(GameServer& server, const Request& request)
{
    bool isOwn = heroOfClass(server, request.number(0)).isRecord();
    if (isOwn) {
        // A hired partner of the new captain's class has to go, or the team would have that class
        // twice.
        dismiss(server, request.number(0));
        raid(server).set("Captain", request.number(0));
    } else {
        showMessage(server, "您还没有这位英雄");
    }
    server.push(13604, isOwn ? 0 : -1);
}

void beginRaid(GameServer& server, const Request&)
{
    constexpr int kRefused = -1, kFight = BattleKind::TeamRaid * 100 + 1;
    if (ownGuild(server).isAbsent() || raidsLeft(server) < 1) {
        showMessage(server, ownGuild(server).isAbsent() ? "您还没有加入公会" : "今日挑战次数已用完");
        return server.push(13603, kRefused);
    }
    // The captain goes in as his class, the partners as the heroes behind their offers, fetched
    // from their owners because an offer holds just a few of their fields.
    Value team = Value::list({raid(server)["Captain"]});
    for (const Value& partner : raid(server)["Partners"]) team.push(lent(server, partner["Id"].toInt()));
    grantFight(server, kFight, Value::record({{"Team", team}}));
    server.push(13603, kFight);
}

void raidEnded(GameServer& server, int, bool won)
{
    // Partners are hired for one raid, won or lost; the next one needs new invitations.
    raid(server)["Partners"].clear();
    gain(server, server.goods(GoodsId::GuildPoints, won ? 50 : 10)); // no report shows it
    recordDeed(server, TaskSort::ID_42_TeamRaid);
}

const FightBegin raidBegin{BattleKind::TeamRaid, [](GameServer& server) { useAttempt(server, "GuildRaids"); }};
const FightBegin hundredBegin{BattleKind::GuildChallenge, checkpointBegan};
const FightEnd hundredEnd{BattleKind::GuildChallenge, checkpointEnded}, raidEnd{BattleKind::TeamRaid, raidEnded};
const Answers hires{
    {13014, listCamp},      {13016, callBack},       {13017, sendToCamp},      {13018, showDetails},
    {13020, listRivals},    {13021, challengeGuild}, {13022, showCheckpoints}, {13026, openChest},
    {13600, showRaid},      {13601, listPartners},   {13602, invite},          {13603, beginRaid},
    {13604, changeCaptain}, {18000, listHires},      {18001, listStates},      {18003, attack},
};

} // namespace

void leaveCamp(GameServer& server, const Value& hero)
{
    Value own = mercenary(server);
    // Does nothing unless this very hero is in the camp. HeroId is compared because the record's
    // Id has kOffer added.
    if (!(own["HeroId"] == hero["Id"])) return;
    endDuty(server, own);
    showMessage(server, "他已从公会营地归队");
}

Value heroForHire(GameServer& server, int id)
{
    Value chosen = find(offers(server), "Id", id);
    // Checks the gold without taking it; attack() passes the price on to grantFight(). The id has
    // to be that of an offer, since plain hero ids aren't found in the list.
    if (chosen.isAbsent() || server.player["GameMoney"].toInt() < chosen["NeedGameMoney"].toInt()) return {};
    // A deep copy, because the price set below and whatever the fight changes must not reach the
    // hero of the other player.
    Value hired = deepCopy(lent(server, id));
    hired.set("NeedGameMoney", chosen["NeedGameMoney"]);
    return hired;
}
