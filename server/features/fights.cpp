// Fights: the player's fighters, the waves of enemies with their strength and drops, and revives.
#include "server/Features.h"

#include <climits>

namespace
{

constexpr int kOwnCamp = 2, kEnemyCamp = 1, kBattleId = 1, kFirstMonster = 1000;
constexpr int kFirstOwn = 5000; ///< fighters have ids of their own

// Fighters --------------------------------------------------------------------------------------------------------

/// The values of an average hero at a level. The HP and the damage of monsters are computed from them.
struct Measure {
    int atk, def, hp;
};
Measure measure(GameServer& server, int lv)
{
    Value hero = makeHero(server, 1, lv, 0);
    hero.set("UserId", -1); // without the bonuses of the player
    return {total(server, hero, "Atk"), total(server, hero, "Def"), total(server, hero, "Hp")};
}

/// The attack value that a monster needs to do this damage. Whatever the defence, at least half of an attack gets
/// through.
int attackFor(const Measure& hero, int hurt, int lv)
{
    int base = 4 + lv * 3; // added to every monster's hit, see table "resup"
    return std::min(2 * hurt, hurt + std::max(hero.def - base, 0));
}

/// A factor that weakens the monsters of low levels, since new players have little armour and practice.
double fierceness(int lv) { return std::min(1.0, 0.3 + 0.03 * lv); }

/// A factor for the damage in the current street.
double harshness(GameServer& server)
{
    int street = fight(server)["Street"].toInt();
    Value hurt =
        server.data("fights")["stages"][std::to_string(street)][isEliteRun(server, street) ? "EliteHurt" : "Hurt"];
    return hurt.isAbsent() ? 1 : hurt.toReal();
}

/// The data of a monster. Some stages change the values of their boss, but not when they are played as elite stages.
Value monsterKind(GameServer& server, int role)
{
    int street = fight(server)["Street"].toInt();
    Value fights = server.data("fights"), kind = fights["monsters"][std::to_string(role)].copy();
    Value own = fights["stages"][std::to_string(street)]["Boss"];
    if (kind["Boss"].toBool() && own.isRecord() && !isEliteRun(server, street)) kind.merge(own);
    return kind;
}

/// How many hits a monster survives. Some kinds of fights have a lower number for bosses, such as lessons.
double blowsOf(GameServer& server, const Value& monster)
{
    Value boss = server.data("fights")["kinds"][fight(server)["Kind"].toText()]["BossBlows"];
    return (monster["Boss"].toBool() && !boss.isAbsent() ? boss : monster["Blows"]).toReal();
}

/// The record of a monster. `number` varies its speed, reach and HP, so that those of one kind don't move alike.
Value monsterArmy(GameServer& server, int role, int lv, const Measure& hero, int number)
{
    Value kind = monsterKind(server, role), names = kind["Names"];
    Value res = server.row("SELECT NpcName FROM citylayout WHERE ResId = :id "
                           "ORDER BY CityStreetId = :street DESC, CityStreetId = :street - 1 DESC",
                           {{"id", role}, {"street", fight(server)["Street"]}});
    int look = std::clamp(fight(server)["Number"].toInt(), 1, std::max(names.size(), 1)); // one for each difficulty
    double varied = 1 + (number * 7 % 5 - 2) * 0.14;
    int hp = int(hero.atk * blowsOf(server, kind) * (kind["Boss"].toBool() ? 1 : 1 + (number * 3 % 5 - 2) * 0.1));
    double hurt = kind["Hurt"].toReal() * harshness(server) * fierceness(lv) / 100;
    int atk = attackFor(hero, int(hero.hp * hurt), lv);
    int fly = kind["Fly"].toInt();
    return Value::record({{"RoleId", role},
                          {"FashionId", look},
                          {"Camps", kEnemyCamp},
                          {"ArmySortId", role},
                          {"Name", names.empty() ? res["NpcName"] : names[look - 1]},
                          {"Lv", lv},
                          {"IsBoss", kind["Boss"].toBool()},
                          {"MaxHp", hp},
                          {"NowHp", hp},
                          {"MaxMp", 1000},
                          {"NowMp", 1000},
                          {"Atk", atk},
                          {"MAtk", atk},
                          {"AtkType", kind["Magic"].toBool() ? 2 : 1},
                          {"Def", hero.atk / 5},
                          {"MDef", hero.atk / 5},
                          {"RoleSpeed", kind["Speed"].toReal() * varied},
                          {"Weight", kind["Weight"]},
                          {"Area", 900},
                          {"AtkArea", int(kind["Reach"].toInt() * varied)},
                          {"AiSort", 2},
                          {"AtkTrend", kind["Trend"]},
                          {"FlyNum", fly ? fly + number % 3 * 8 : 0},
                          {"Res_GameMoney", 20 * lv},
                          {"Res_Exp", 2 * lv}});
}

// Waves -----------------------------------------------------------------------------------------------------------

/// The data for one difficulty or floor, if the kind has them. After the last one they repeat.
Value numbered(const Value& kind, int number)
{
    Value numbers = kind["Numbers"];
    return numbers.empty() ? kind : numbers[(std::max(number, 1) - 1) % numbers.size()];
}

Value wave(GameServer& server, int round)
{
    Value now = fight(server), kind = server.data("fights")["kinds"][now["Kind"].toText()];
    if (kind.has("Numbers")) now.set("Waves", numbered(kind, now["Number"].toInt())["Waves"]);
    Value kinds = now["Waves"][round], drops = server.data("fights")["drops"], armies = Value::list();
    int lv = now["Lv"].toInt();
    bool isLesson = now["Kind"].toInt() == BattleKind::Guide; // the guide decides when it goes on
    Measure hero = measure(server, lv);
    for (const std::string& role : kinds.keys())
        for (int i = 0; i < kinds[role].toInt(); ++i) {
            Value army = monsterArmy(server, Value(role).toInt(), lv, hero, armies.size());
            now.set("Came", now["Came"].toInt() + 1); // monsters of the last wave may still have theirs
            army.set("Id", kFirstMonster + now["Came"].toInt());
            bool isLucky = army["IsBoss"].toBool() || pick(5) == 0;
            if (isLesson) army.merge(Value::record({{"Atk", 1}, {"MAtk", 1}})); // nobody dies in a lesson
            // For monsters that must not die too early.
            if (int times = numbered(kind, now["Number"].toInt())["Tough"].toInt())
                for (const char* hp : {"MaxHp", "NowHp"}) army.set(hp, army[hp].toInt() * times);
            if (isLucky) army.set("GoodsList", Value::list({server.goods(drops[pick(drops.size())]["goods"].toInt())}));
            now["Armies"].set(army["Id"].toText(), army);
            armies.push(army);
        }
    return Value::record({{"NowRound", round},
                          {"MaxRound", isLesson ? 0 : now["Waves"].size() - 1},
                          {"NowNode", 0},
                          {"NextNodePic", ""},
                          {"NextPic", "npc_2"},
                          {"NextSkillPic", "npc_2"},
                          {"Infos", armies}});
}

/// The heroes of another player as enemies; the first one leads.
Value rivals(GameServer& server, const Value& roles, int lv, int userId)
{
    Value armies = Value::list();
    for (const Value& role : roles) {
        int id = kFirstMonster + armies.size() + 1;
        Value hero = makeHero(server, role.toInt(), lv, id);
        hero.set("UserId", userId);
        Value army = fighter(server, hero);
        army.merge(Value::record({{"Id", id},
                                  {"Camps", kEnemyCamp},
                                  {"ArmySortId", 0},
                                  {"AiSort", 2},
                                  {"FashionId", rivalsOutfit(server, fight(server)["Opponent"].toInt(), role.toInt())},
                                  {"Position", armies.size() + 1},
                                  {"IsHead", armies.empty()}}));
        armies.push(army);
    }
    return armies;
}

/// In duels the client multiplies the HP, most of all at low levels. This raises the attack accordingly.
void sharpen(const Value& armies)
{
    int lv = 0;
    for (const Value& army : armies) lv = std::max(lv, army["Lv"].toInt());
    double times = lv < 20 ? 4 : lv <= 25 ? 2.7 : 1.4;
    for (const Value& army : armies)
        for (const char* stat : {"Atk", "MAtk"}) army.set(stat, int(army[stat].toInt() * times));
}

/// Partners for a player who doesn't have these heroes yet.
Value partners(GameServer& server, const Value& roles)
{
    Value armies = Value::list();
    for (const Value& role : roles)
        if (!heroOfClass(server, role.toInt()).isRecord()) {
            Value partner = fighter(server, makeHero(server, role.toInt(), 1, 900 + role.toInt()));
            partner.merge(Value::record({{"Id", 900 + role.toInt()},
                                         {"UserId", 0},
                                         {"Camps", kOwnCamp},
                                         {"ArmySortId", 0},
                                         {"AiSort", 2},
                                         {"IsHead", false},
                                         {"Position", armies.size() + 2}}));
            armies.push(partner);
        }
    return armies;
}

/// The figure to which the player walks in the lesson about walking.
Value goal(GameServer& server, int role)
{
    Value goal = fighter(server, makeHero(server, role, 1, kFirstMonster));
    goal.merge(Value::record({{"Id", kFirstMonster},
                              {"UserId", 0},
                              {"Camps", kEnemyCamp},
                              {"ArmySortId", 0},
                              {"IsNpc", true},
                              {"IsHead", false},
                              {"Position", 9},
                              {"RoleSpeed", 0}}));
    return goal;
}

/// The altar that the player has to defend.
Value altar(int hp)
{
    return Value::record({{"Id", kFirstMonster},
                          {"UserId", 0},
                          {"RoleId", 3010},
                          {"FashionId", 1},
                          {"Camps", kOwnCamp},
                          {"ArmySortId", 0},
                          {"IsBoss", true},
                          {"Name", "水晶祭坛"},
                          {"Lv", 1},
                          {"MaxHp", hp},
                          {"NowHp", hp},
                          {"MaxMp", 1},
                          {"MapX", 900},
                          {"SkillInfos", Value()}});
}

/// The record with which the client opens the fight: both sides, and what the player may use in it.
Value opening(GameServer& server, int kind, int number)
{
    Value record = wave(server, 0), armies = record["Infos"],
          own = server.data("fights")["kinds"][std::to_string(kind)];
    for (const Value& army : ownFighters(server)) armies.push(army);
    Value duel = outing(server)["Duel"], classes = own["Rivals"];
    if (duel["Kind"] == Value(kind)) {
        fight(server).merge(Value::record({{"Opponent", duel["UserId"]}, {"Lv", duel["Lv"]}}));
        classes = duel["Classes"];
    }
    for (const Value& army : rivals(server, classes, fight(server)["Lv"].toInt(), own["Rival"].toInt()))
        armies.push(army);
    if (own["IsDuel"].toBool()) sharpen(armies);
    if (int role = numbered(own, number)["Goal"].toInt()) armies.push(goal(server, role));
    if (int blows = own["Altar"].toInt()) armies.push(altar(measure(server, fight(server)["Lv"].toInt()).atk * blows));
    int potions = own.has("Potions") ? own["Potions"].toInt() : INT_MAX; // of each sort
    record.merge(Value::record({{"BattleId", kBattleId},
                                {"BattleType", kind},
                                {"UserCamps", kOwnCamp},
                                {"NowPic", "npc_2"},
                                {"NowSkillPic", "npc_2"},
                                {"NodePic", numbered(own, number)["Look"].toText()},
                                {"ItemHpNum", std::min(owned(server, GoodsId::LifePotion), potions)},
                                {"ItemMpNum", std::min(owned(server, GoodsId::MagicPotion), potions)},
                                {"NowAnger", server.player["Anger"].toInt()},
                                {"MaxAnger", 8000},
                                {"NowItemReviveNum", 0},
                                {"MaxItemReviveNum", 1},
                                {"ItemReviveNum", 1},
                                {"RevivePayMoney", 20}}));
    return record;
}

/// Monsters are at most one level below the captain.
int raised(GameServer& server, int lv) { return std::max(lv, captain(server)["Lv"].toInt() - 1); }

void begin(GameServer& server, int kind, int street, int lv, const Value& waves, int number = 0)
{
    streetState(server).remove("Called");
    server.memory.remove("granted"); // a repeated request for the record costs nothing
    Value last = fight(server);
    bool isUnderWay = last["Kind"] == Value(kind) && last["Number"] == Value(number) &&
                      last["Street"] == Value(street) && !last["Report"].isRecord();
    if (!isUnderWay) fightBegan(server, kind); // otherwise its record was lost
    server.memory.set("fight", Value::record({{"IsOn", true},
                                              {"Kind", kind},
                                              {"Number", number},
                                              {"Street", street},
                                              {"Lv", kind == BattleKind::Tower ? lv : raised(server, lv)},
                                              {"Waves", waves},
                                              {"Armies", Value::record()},
                                              {"Drops", Value::list()}}));
    server.push(10200, opening(server, kind, number));
}

void beginStage(GameServer& server, const Request& request)
{
    int street = request.number(0);
    int first = stageOf(server, street);
    Value stage = server.data("fights")["stages"][std::to_string(street)];
    bool hasWalked = server.player["CityStreetId"] == Value(street) && streetState(server)["Called"].toBool();
    if (!stage.isRecord() || (!hasWalked && !payFight(server, first))) return server.push(10200, -1);
    server.player.set("CityStreetId", street);
    bool isElite = isEliteRun(server, street);
    if (isElite && street == first) tellGoal(server, street);
    if (!isElite) featureState(server, "Runs").set(std::to_string(first), street == first ? 0 : street);
    begin(server, BattleKind::Street, street, streetLevel(server, street, isElite), stage["Waves"]);
}

/// A fight against a monster in a street: a boss alone, others as a group of three.
void beginMonster(GameServer& server, const Request& request)
{
    Value place = server.row("SELECT l.*, r.RoleId FROM citylayout l JOIN res r ON r.Id = l.ResId WHERE l.Id = :id",
                             {{"id", request.number(0)}});
    if (place["ResSortId"].toInt() != 10) return server.push(10200, -1);
    std::string role = place["RoleId"].toText();
    Value first = Value::record({{role, place["IsBoss"].toBool() ? 1 : 3}});
    begin(server, BattleKind::Street, place["CityStreetId"].toInt(), place["ArmyLv"].toInt(), Value::list({first}));
    fight(server).set("Place", place["Id"]);
}

/// The level of the monsters on a floor, as the window shows it.
int towerLevel(GameServer& server, int floor)
{
    return server
        .row("SELECT ResLv FROM chaptergoods_as WHERE ChapterId = :tower AND Hard = :floor",
             {{"tower", kTowerChapter}, {"floor", floor}})["ResLv"]
        .toInt();
}

/// Begins a fight that isn't in a street. Its id is kind * 100 + difficulty.
void beginKind(GameServer& server, const Request& request)
{
    constexpr int kLevels = 3; ///< levels between two difficulties, if the data don't say it
    int kind = request.number(0) / 100, difficulty = request.number(0) % 100;
    if (kind == BattleKind::Tower && !difficulty) difficulty = 100; // the top floor
    Value all = server.data("fights")["kinds"][std::to_string(kind)], row = numbered(all, difficulty);
    if (!row.isRecord() || !payFight(server, request.number(0))) return server.push(10200, -1);
    if (row["Team"].isList()) pickTeam(server, row["Team"]); // the heroes whom the lesson has put in the line-up
    int lv = kind == BattleKind::Tower ? towerLevel(server, difficulty)
                                       : difficulty * (all.has("Levels") ? all["Levels"].toInt() : kLevels);
    begin(server, kind, 0, lv, row["Waves"].isList() ? row["Waves"] : Value::list({Value::record()}), difficulty);
}

/// A fight in the middle of a talk. Its number is the line with which the talk goes on.
void beginStory(GameServer& server, const Request& request)
{
    begin(server, BattleKind::Story, 0, 1, Value::list({server.data("fights")["story"]}), request.number(1));
}
void beginInvasion(GameServer& server, const Request&)
{
    begin(server, BattleKind::Invasion, 0, 1, Value::list({server.data("fights")["invasion"]}));
}

/// Sends the next wave. A third field asks for the next difficulty, from its first wave on.
void nextWave(GameServer& server, const Request& request)
{
    int round = request.number(1);
    int difficulty = std::clamp(request.number(2), 0, 99);
    if (difficulty > fight(server)["Number"].toInt()) { // otherwise the request was repeated
        fight(server).set("BeatenLv", fight(server)["Lv"]);
        fight(server).set("Lv", fight(server)["Lv"].toInt() + 3 * difficulty);
        fight(server).set("Number", difficulty);
    }
    sendWave(server, round);
}

void dead(GameServer& server, const Request& request)
{
    Value army = fight(server)["Armies"][request.field(1)], risen = fight(server)["Risen"];
    if (int at = risen.indexOf(find(risen, "Id", request.number(1))); at >= 0) risen.removeAt(at);
    if (!army.isRecord()) return;
    fight(server)["Armies"].remove(request.field(1));
    fight(server).set("Gathered", fight(server)["Gathered"].toInt() + army["Res_Exp"].toInt());
    for (const Value& goods : army["GoodsList"]) fight(server)["Drops"].push(goods);
    recordDeed(server, TaskSort::ID_1_KillArmy, army["RoleId"].toInt());
}

void drink(GameServer& server, const Request& request)
{
    constexpr int kUsedUp = -1, kNoneLeft = -5; // for a potion, for an item of the gold run
    if (!take(server, request.number(0)))
        return server.push(10256, fight(server)["Kind"].toInt() == BattleKind::RaceRaid ? kNoneLeft : kUsedUp);
    server.push(10256, request.field(0) + "," + request.field(1));
    recordDeed(server, TaskSort::ID_36_UseGoods, request.number(0));
}

// Revives ---------------------------------------------------------------------------------------------------------

void reviveHero(GameServer& server, const Request& request)
{
    Value armies = Value::list();
    for (const Value& army : ownFighters(server))
        if (army["Id"] == Value(request.number(0)) && !army["IsPet"].toBool()) armies.push(army);
    if (armies.empty()) return server.push(10298, -1);
    server.push(10298, 1);
    reviveFighters(server, armies);
}

const FightEnd invasion{BattleKind::Invasion, [](GameServer& server, int, bool won) {
                            if (won) recordDeed(server, Deed::DemonsBeaten);
                        }};
const Answers fights{{10200, beginKind},     {10202, beginMonster}, {10203, beginStory},
                     {10204, beginInvasion}, {10207, beginStage},   {10253, dead},
                     {10256, drink},         {10257, nextWave},     {10298, reviveHero}};

} // namespace

int streetLevel(GameServer& server, int street, bool elite)
{
    constexpr int kElite = 6; ///< levels above the player's
    return elite ? captain(server)["Lv"].toInt() + kElite
                 : raised(server, server.data("fights")["stages"][std::to_string(street)]["Lv"].toInt());
}

Value fight(GameServer& server) { return server.memory["fight"]; }

void sendWave(GameServer& server, int round)
{
    if (round < 0 || round >= fight(server)["Waves"].size()) return;
    Value record = wave(server, round);
    if (fight(server)["Kind"].toInt() != BattleKind::Guide) // lists the player's side again, also the fallen
        for (const Value& army : ownFighters(server)) record["Infos"].push(army);
    server.push(10257, record);
}

void sendPartners(GameServer& server)
{
    Value record = wave(server, 0), lesson = server.data("fights")["kinds"][std::to_string(BattleKind::Guide)];
    record.set("Infos", partners(server, lesson["Partners"]));
    server.push(10257, record);
}

void grantFight(GameServer& server, int fight, const Value& plan, const char* purse, int price)
{
    if (!server.memory.has("granted")) server.memory.set("granted", Value::record());
    server.memory["granted"].set(std::to_string(fight),
                                 Value::record({{"Plan", plan}, {"Purse", purse}, {"Price", price}}));
}

bool payFight(GameServer& server, int fight)
{
    Value granted = server.memory["granted"][std::to_string(fight)];
    if (granted.isAbsent()) return true; // paid already, or free
    int price = granted["Price"].toInt();
    if (!spend(server, granted["Purse"].text().c_str(), price)) return false;
    server.memory.remove("granted");
    constexpr const char* kStreets = "SELECT count(*) AS Num FROM citystreet WHERE GroupCityStreetId = :id";
    int streets = server.row(kStreets, {{"id", fight}})["Num"].toInt(), fights = std::max(streets, 1);
    if (streets) startOuting(server); // other fights may interrupt a stage
    outing(server).merge(granted["Plan"]);
    if (granted["Plan"].isAbsent()) return true; // a normal stage goes on after a new login
    Value cost = fightCost(server);
    cost.merge(Value::record({{"Purse", granted["Purse"]}, {"Price", price / fights}, {"Fights", fights}}));
    if (streets) cost.set("Home", homeStreet(server));
    return true;
}

Value ownFighters(GameServer& server)
{
    Value armies = Value::list();
    for (const Value& hero : teamOutside(server)) {
        armies.push(fighter(server, hero));
        armies.back().set("IsHire", hero.has("UserId")); // he still belongs to another player
    }
    if (Value pet = petFighter(server); pet.isRecord()) {
        pet.merge(Value::record({{"RoleSpeed", 3}, {"AtkArea", 500}}));
        armies.push(pet);
    }
    for (const Value& army : armies)
        army.merge(Value::record(
            {{"Id", kFirstOwn + army["Id"].toInt()}, {"Camps", kOwnCamp}, {"ArmySortId", 0}, {"AiSort", 2}}));
    return armies;
}

void reviveFighters(GameServer& server, const Value& armies)
{
    fight(server).set("Risen", armies);
    resendRevived(server);
}

void resendRevived(GameServer& server)
{
    if (Value risen = fight(server)["Risen"]; !risen.empty()) server.push(10290, risen);
}

Value outing(GameServer& server)
{
    if (!server.memory.has("outing")) // beaten monsters stay away after a new login
        server.memory.set("outing", Value::record({{"Beaten", featureState(server, "Beaten")}}));
    return server.memory["outing"];
}

void startOuting(GameServer& server)
{
    fightCost(server).clear();
    server.player.set("Beaten", Value::record());
    server.memory.remove("outing");
}

Value beatenHere(GameServer& server)
{
    Value gone = Value::list(), beaten = outing(server)["Beaten"], street = server.player["CityStreetId"];
    for (const std::string& place : beaten.keys())
        if (beaten[place] == street) gone.push(Value::record({{"Id", Value(place).toInt()}, {"ResSortId", 0}}));
    return gone;
}

Value duelWith(const Value& rival, int kind, int lv, const Value& classes)
{
    return Value::record({{"Kind", kind}, {"UserId", rival["UserId"]}, {"Lv", lv}, {"Classes", classes}});
}

int rivalsOutfit(GameServer& server, int user, int role)
{
    int worn = std::max(1, find(person(server, user)["Heroes"], "RoleId", role)["FashionId"].toInt());
    return heroOfClass(server, role)["FashionId"] == Value(worn) ? 1 + worn % 3 : worn;
}

void pickTeam(GameServer& server, const Value& team) { outing(server).set("Team", team); }

Value teamOutside(GameServer& server)
{
    Value team = Value::list(), picked = outing(server)["Team"];
    if (picked.empty()) {
        for (const Value& hero : server.player["RoleList"])
            if (hero["Position"].toInt() > 0) team.push(hero.copy());
        return team;
    }
    for (const Value& one : picked) {
        Value hero = one.isRecord() ? one : heroOfClass(server, one.toInt());
        if (hero.isAbsent()) continue;
        team.push(hero.copy());
        team.back().merge(Value::record({{"Position", team.size()}, {"IsHead", team.size() == 1}}));
    }
    return team;
}
