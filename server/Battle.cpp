// Stages: entering them, the fighters of each round, and what a victory brings.
#include "data/Identifiers.h"
#include "Tasks.h"

namespace
{

// Answers the client's fight messages with records built from the tables and the player's state;
// the blows themselves aren't computed here. begin() sends the first round with both camps,
// nextRound() only the enemies of a later one, and result() turns the reported outcome into
// rewards. The player's CityStreetId ties them together: begin() may set it, enemies() picks the
// monsters by it and result() passes it on as cleared, so it must not change during a fight.
constexpr int kOwnCamp = 1, kEnemyCamp = 2, kBattleId = 1, kRounds = 2;

Value heroArmy(Peer& peer, const Value& hero)
{
    Value army = fighter(peer, hero);
    army.merge(Value::record({{"Camps", kOwnCamp}, {"ArmySortId", 0}}));
    return army;
}

/// A monster as strong as its level says; `place` is its row of the street.
Value monsterArmy(const Value& place, int id)
{
    // `boss` multiplies only the health: at level 10 a monster has 1200 + 200 * 10 = 3200 HP and a
    // boss 25600, but both have 74 attack and 36 defence.
    int lv = place["ArmyLv"].toInt(), boss = place["IsBoss"].toInt() ? 8 : 1;
    return Value::record({{"Id", id},
                          {"UserId", 0},
                          {"HeroId", 0},
                          {"RoleId", place["RoleId"]},
                          {"FashionId", 1},
                          {"Camps", kEnemyCamp},
                          {"ArmySortId", place["ResId"]},
                          {"Name", place["NpcName"]},
                          {"Lv", lv},
                          {"IsBoss", boss > 1},
                          {"MaxHp", (1200 + 200 * lv) * boss},
                          {"NowHp", (1200 + 200 * lv) * boss},
                          {"MaxMp", 100},
                          {"NowMp", 100},
                          {"Atk", 14 + 6 * lv},
                          {"MAtk", 14 + 6 * lv},
                          {"Def", 6 + 3 * lv},
                          {"MDef", 6 + 3 * lv},
                          {"Crit", 5},
                          {"RoleSpeed", 4},
                          {"Weight", boss > 1 ? 300 : 100},
                          {"AtkTrend", 8},
                          {"Area", 600},
                          {"AtkArea", 90},
                          {"AISkillLuck", 20},
                          {"Res_GameMoney", 20 * lv},
                          {"Res_Exp", 10 * lv},
                          {"SkillInfos", Value::list()},
                          {"GoodsList", Value::list()}});
}

/// The street's monsters, twice over; a boss comes in the last round only.
Value enemies(Peer& peer, int round)
{
    // Rounds count from 0, so `last` holds for round 1 of two. The fixed order gives a monster the
    // same id whenever its round is sent again.
    Value places =
        peer.tables.query("SELECT l.*, r.RoleId FROM citylayout l JOIN res r ON r.Id = l.ResId"
                          " WHERE CityStreetId = :street AND l.ResSortId = 10 AND (IsBoss = 0 OR :last) ORDER BY l.Id",
                          Value::record({{"street", peer.player["CityStreetId"]}, {"last", round + 1 == kRounds}}));
    Value armies = Value::list();
    // The second pass skips bosses. Two monsters and a boss in round 1 make five armies with the
    // ids 1100 to 1104; the ids of two rounds can't collide up to 100 armies a round.
    for (int copy = 0; copy < 2; ++copy)
        for (const Value& place : places)
            if (!copy || !place["IsBoss"].toBool()) armies.push(monsterArmy(place, 1000 + round * 100 + armies.size()));
    return armies;
}

// MaxRound is the index of the last round, not their number: 1 for two rounds.
Value roundRecord(Peer& peer, int round)
{
    return Value::record({{"NowRound", round},
                          {"MaxRound", kRounds - 1},
                          {"NowNode", 0},
                          {"NextNodePic", ""},
                          {"NextPic", "npc_2"},
                          {"NextSkillPic", "npc_2"},
                          {"Infos", enemies(peer, round)}});
}

void begin(Peer& peer, const Request& request)
{
    // 10202 fights in the current street; only 10207 names one. It must be stored before
    // roundRecord(), which reads it through enemies().
    if (request.code == 10207) peer.player.set("CityStreetId", request.number(0));
    // The heroes below get into the message only through `armies` being the same list as
    // record["Infos"]; with a copy they would be missing.
    Value record = roundRecord(peer, 0), armies = record["Infos"];
    for (const Value& hero : peer.player["RoleList"])
        if (hero["Position"].toInt() > 0) armies.push(heroArmy(peer, hero));
    record.merge(Value::record({{"BattleId", kBattleId},
                                {"BattleType", BattleKind::Street},
                                {"UserCamps", kOwnCamp},
                                {"NowPic", "npc_2"},
                                {"NowSkillPic", "npc_2"},
                                {"NodePic", ""},
                                {"ItemHpNum", 12},
                                {"ItemMpNum", 8},
                                {"NowAnger", 0},
                                {"MaxAnger", 8000},
                                {"NowItemReviveNum", 0},
                                {"MaxItemReviveNum", 1},
                                {"NowMoneyReviveNum", 0},
                                {"MaxMoneyReviveNum", 3},
                                {"ItemReviveNum", 1},
                                {"RevivePayMoney", 20}}));
    peer.push(10200, record);
}

// The round is the second field. Heroes aren't part of this message, only of the one from begin().
void nextRound(Peer& peer, const Request& request) { peer.push(10257, roundRecord(peer, request.number(1))); }

void drink(Peer& peer, const Request& request)
{
    peer.push(10256, std::to_string(request.number(0)) + "," + std::to_string(request.number(1)));
}

void enterStage(Peer& peer, const Request& request)
{
    constexpr int kStamina = 6;
    // With 5 left nothing is sent at all; with 6 the player enters and 0 remain.
    if (peer.player["NowPH"].toInt() < kStamina) return;
    peer.player.set("NowPH", peer.player["NowPH"].toInt() - kStamina);
    peer.push(20000, Value::record({{"nowPH", peer.player["NowPH"]}}));
    peer.push(10655, request.number(0));
}

void result(Peer& peer, const Request& request)
{
    bool won = request.number(0) == 1;
    Value goods = Value::list();
    if (won) goods.push(peer.goods(41, 2));
    peer.push(19000, Value::record({{"IsBackCity", true},
                                    {"StreetId", peer.player["CityStreetId"]},
                                    {"GoodsList", goods},
                                    {"GoodsListFirst", Value::list()},
                                    {"Exp", won ? 120 : 0},
                                    {"GameMoney", won ? 400 : 0},
                                    {"Rank", won ? 3 : 0},
                                    {"ReLiveMoney", 20},
                                    {"NowNum", 0},
                                    {"MaxNum", 3}}));
    // A defeat has been reported with empty rewards and ends here. The sum paid below must match
    // the GameMoney shown above.
    if (!won) return;
    peer.pay(400, 0);
    streetCleared(peer, peer.player["CityStreetId"].toInt());
}

// Constructing this object registers the functions, before any server exists.
const Answers battle{{10202, begin},     {10207, begin},      {10256, drink},
                     {10257, nextRound}, {11502, enterStage}, {19002, result}};

} // namespace
