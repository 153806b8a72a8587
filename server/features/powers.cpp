// Magic arrays, guardians and growth, which strengthen the whole team.
#include "server/Features.h"

#include <cmath>

namespace
{

// Keeps three ways to strengthen the team: arrays that fill up with won stages, and guardians and
// growth, whose levels are bought. Arrays are records in the state that openArray adds, feedArrays
// fills and breakThrough raises, and their stats are worked out anew from level and table row in
// arraySums. Guardians and growth share one set of functions, driven by a Powers table: payFor
// checks and charges, then rise stores the level and passes on the new value. The limit of levels
// is tested in breakThrough and payFor, so rise must only follow a payFor that returned Done.
constexpr int kHighest = 30;

// Magic arrays: one for each hero class; every stage won fills them -------------------------------

Value arrayRow(GameServer& server, int id) { return server.row("SELECT * FROM magic WHERE Id = :id", {{"id", id}}); }

/// The id of the stat that an array raises, and by how much at each level.
std::pair<int, int> stat(const Value& row)
{
    // The first column that isn't zero decides, so a row should fill only one of the seven. A row
    // without any gives a pair of zeros.
    for (int eff = 1; eff <= 7; ++eff)
        if (int number = row[statOf(eff)].toInt()) return {eff, number};
    return {};
}

// A won stage brings 25, so an array of level 1 is full after 4 stages and one of level 2 after 8.
int fullBar(const Value& array) { return 100 * array["Lv"].toInt(); }
// Whole division: level 1 costs 1 stone, levels 2 and 3 cost 2, and level 29 costs 15.
int stones(const Value& array) { return 1 + array["Lv"].toInt() / 2; }

Value shownArray(GameServer& server, const Value& array)
{
    auto [eff, number] = stat(arrayRow(server, array["MagicId"].toInt()));
    bool isHighest = array["Lv"].toInt() >= kHighest; // full bar, no price: a press is refused with the reason
    Value stone = server.goods(GoodsId::RefiningStone, owned(server, GoodsId::RefiningStone)), record = array.copy();
    stone.set("NeedNum", isHighest ? 0 : stones(array));
    // Merged into a copy, so that prices and names don't end up in the saved array. The 3000 gold
    // a level must match what breakThrough spends.
    record.merge(
        Value::record({{"NowExp", isHighest ? Value(fullBar(array)) : array["NowExp"]},
                       {"MaxExp", fullBar(array)},
                       {"NeedMoney", 0},
                       {"NeedGameMoney", isHighest ? 0 : 3000 * array["Lv"].toInt()},
                       {"ProInfo", Value::record({{"EffName", nameOf(eff)}, {"EffNum", number * array["Lv"].toInt()}})},
                       {"GoodsInfo", stone}}));
    return record;
}

void listArrays(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& array : featureState(server, "Magic")) list.push(shownArray(server, array));
    server.push(13400, list);
}

/// Sends the array that has changed.
void changed(GameServer& server, const Value& array)
{
    server.push(13400, Value::list({shownArray(server, array)}));
    refresh(server);
}

void openArray(GameServer& server, const Request& request)
{
    enum { Done = 0, NoHero = -1, TooPoor = -2, Already = -3 };
    Value row = arrayRow(server, request.number(0)), arrays = featureState(server, "Magic");
    auto answer = [&](int status) { server.push(13402, status); };
    // An array belongs to a hero class, and the player needs a hero of that class before he can
    // open it.
    if (heroOfClass(server, row["RoleId"].toInt()).isAbsent()) return answer(NoHero);
    if (find(arrays, "MagicId", row["Id"]).isRecord()) return answer(Already);
    // A row with a price in gold is sold for gold, any other for crystals.
    bool isGold = row["NeedGameMoney"].toInt() > 0;
    const char* purse = isGold ? "GameMoney" : "Money";
    if (!spend(server, purse, row[isGold ? "NeedGameMoney" : "NeedMoney"].toInt())) return answer(TooPoor);
    // The new array is pushed into the state's own list, so the last element sent below is the
    // saved one.
    arrays.push(Value::record({{"MagicId", row["Id"]}, {"Lv", 1}, {"NowExp", 0}}));
    answer(Done);
    changed(server, arrays.back());
}

void breakThrough(GameServer& server, const Request& request)
{
    enum { Done = 0, NotOpen = -1, TooPoor = -2, NoStones = -3, AtEnd = -4 };
    Value array = find(featureState(server, "Magic"), "MagicId", request.number(0));
    int lv = array["Lv"].toInt();
    auto answer = [&](int status) { server.push(13401, status); };
    if (array.isAbsent()) return answer(NotOpen);
    if (lv >= kHighest) return answer(AtEnd);
    // The message gives the reason here, and Done goes out as the answer although nothing was
    // raised.
    if (array["NowExp"].toInt() < fullBar(array))
        return showMessage(server, "魔阵经验未满，多打几关就满了"), answer(Done);
    // Stones are only counted here and taken after the gold is paid, so a lack of either costs no
    // stones.
    if (owned(server, GoodsId::RefiningStone) < stones(array)) return answer(NoStones);
    if (!spend(server, "GameMoney", 3000 * lv)) return answer(TooPoor);
    take(server, GoodsId::RefiningStone, stones(array));
    // Nothing is lost by starting again from 0, since feedArrays never fills an array beyond its
    // bar.
    array.merge(Value::record({{"Lv", lv + 1}, {"NowExp", 0}}));
    answer(Done);
    changed(server, array);
}

void feedArrays(GameServer& server, const Deed& deed)
{
    if (deed.what != TaskSort::ID_35_Tollgate) return;
    // Experience above the full bar is dropped: at level 2, 190 and one more stage make 200, not
    // 215. It waits there until the player breaks through. Nothing is sent, so the window learns
    // of it with the next list.
    for (const Value& array : featureState(server, "Magic"))
        array.set("NowExp", std::min(fullBar(array), array["NowExp"].toInt() + 25 * deed.count));
}

Value arraySums(GameServer& server)
{
    Value sums = Value::record();
    for (const Value& array : featureState(server, "Magic")) {
        auto [eff, number] = stat(arrayRow(server, array["MagicId"].toInt()));
        // The number is set, not added to an earlier one, so this counts on each array raising a
        // stat of its own.
        sums.set(statOf(eff), number * array["Lv"].toInt());
    }
    return sums;
}

// Guardians and growth: levels cost their own power or crystals -----------------------------------

struct Power {
    const char* name;    // as the window shows it
    const char* value;   // its name in the user info
    double base, growth; // value = base + growth * level
    const char* unit;
};
struct Powers {
    // The same name is also the key of the day's count of levels bought for crystals, which lies
    // in the record of today and not in the state.
    const char* levels; // part of the state: level by number
    const char* purse;
    int privilege; // how many levels a day can be bought for crystals
    Power list[4];
    // The cost of the level after lv: the first takes 10 power, the second 25; in crystals they
    // are 10 and 12.
    int need(int lv) const { return 10 + 15 * lv; }
    int price(int lv) const { return 10 + 2 * lv; }
};

// The place in the list is the number from the window less one, so the order must stay. Level 3 of
// the third gives 200 + 5 * 3 = 215%.
constexpr Powers kGuardians = {"Guardians",
                               "guardianPower",
                               Privilege::Force,
                               {{"玄武", "ForceAttackAddMp", 0, 1, ""},
                                {"青龙", "ForceAddHpNoBattle", 0, 5, ""},
                                {"朱雀", "ForceCrit", 200, 5, "%"},
                                {"白虎", "ForceSuckHp", 0, 0.2, "%"}}};
constexpr Powers kGrowth = {
    "Growth",
    "originPower",
    Privilege::Feed,
    {{"", "AIAtk", 0, 4, ""}, {"", "AIHp", 0, 40, ""}, {"", "AISkillTrend", 0, 1, ""}, {"", "AISkillLuck", 0, 10, ""}}};
// In the same order as the list in kGuardians, because showGuardian reads both with one index.
constexpr const char* kGuardianEffects[] = {"攻击回复法力", "脱战回复生命", "暴击伤害", "吸血几率"};

int level(GameServer& server, const Powers& powers, int number)
{
    // A number that was never raised has no entry and reads as level 0.
    return featureState(server, powers.levels)[std::to_string(number)].toInt();
}

Value valueAt(const Power& power, int lv)
{
    double value = power.base + power.growth * lv;
    // Whole values go out as integers, others rounded to one decimal. Three levels of 0.2 would
    // otherwise show the error of binary fractions instead of 0.6.
    return value == int(value) ? Value(int(value)) : Value(std::round(value * 10) / 10);
}

void rise(GameServer& server, const Powers& powers, int number)
{
    int lv = level(server, powers, number) + 1;
    const Power& power = powers.list[number - 1];
    featureState(server, powers.levels).set(std::to_string(number), lv);
    // The whole new value is passed on, not the difference to the last level.
    change(server, {{power.value, valueAt(power, lv)}});
    refresh(server);
}

// Refusals are negative and prices positive, so one answer number can carry either.
enum { Done = 0, NoCrystals = -1, AtEnd = -2, OverLimit = -3, NoPower = -4 };

/// Pays for the next level. Returns Done, or why it was refused.
int payFor(GameServer& server, const Powers& powers, int number, bool withCrystals)
{
    int lv = level(server, powers, number), bought = today(server)[powers.levels].toInt();
    if (lv >= kHighest) return AtEnd;
    // Paying with power has no daily limit. Only levels bought for crystals are counted, and all
    // four numbers of a kind share that count.
    if (!withCrystals) return spend(server, powers.purse, powers.need(lv)) ? Done : NoPower;
    if (bought >= vip(server, powers.privilege)) return OverLimit;
    if (!spend(server, "Money", powers.price(lv))) return NoCrystals;
    today(server).set(powers.levels, bought + 1);
    return Done;
}

void showGuardian(GameServer& server, const Request& request)
{
    // A number outside 1 to 4 is moved to the nearest end, which keeps the index into the lists
    // valid.
    int number = std::clamp(request.number(0), 1, 4), lv = level(server, kGuardians, number);
    const Power& power = kGuardians.list[number - 1];
    const char* effect = kGuardianEffects[number - 1];
    // At level 0 the third guardian therefore shows its base of 200%, while the others leave the
    // present effect blank.
    bool works = lv > 0 || power.base > 0; // critical hits are stronger even without the guardian
    auto text = [&](int at) { return valueAt(power, at).toText() + power.unit; };
    server.push(12300, Value::record({{"Name", power.name},
                                      {"Lv", lv},
                                      {"NowNum", server.player[kGuardians.purse].toInt()},
                                      {"NeedNum", lv < kHighest ? kGuardians.need(lv) : 0},
                                      {"NowEffName", works ? effect : ""},
                                      {"NowEffNum", works ? text(lv) : ""},
                                      {"NextEffName", effect},
                                      {"NextEffNum", lv < kHighest ? text(lv + 1) : ""}}));
}

void raiseGuardian(GameServer& server, const Request& request)
{
    int number = std::clamp(request.number(0), 1, 4);
    // A third value in the request only asks for the price in crystals; nothing is paid or raised.
    if (request.number(2)) return server.push(12301, kGuardians.price(level(server, kGuardians, number)));
    int status = payFor(server, kGuardians, number, request.number(1));
    if (status != Done) return server.push(12301, status);
    rise(server, kGuardians, number);
    recordDeed(server, TaskSort::ID_33_UpgradeGuard, number);
    // The same request serves again, as its first value is still the number, and the window gets
    // the new level with its next price.
    showGuardian(server, request);
}

void listGrowth(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (int number = 1; number <= 4; ++number)
        list.push(Value::record({{"AiGrowId", number}, {"Lv", level(server, kGrowth, number)}}));
    server.push(12100, list);
}

void showGrowth(GameServer& server, const Request& request)
{
    int number = std::clamp(request.number(0), 1, 4), lv = level(server, kGrowth, number);
    const Power& power = kGrowth.list[number - 1];
    server.push(12101, Value::record({{"Lv", lv},
                                      {"AddNum", valueAt(power, lv)},
                                      {"NextAddNum", valueAt(power, lv + 1)},
                                      {"NowNum", server.player[kGrowth.purse].toInt()},
                                      {"NeedNum", kGrowth.need(lv)}}));
}

/// If the power isn't enough, the answer is the price in crystals.
void raiseGrowth(GameServer& server, const Request& request)
{
    int number = std::clamp(request.number(0), 1, 4);
    int status = payFor(server, kGrowth, number, request.number(1));
    // Nothing has been bought at this point. The level is sold for crystals only when a request
    // comes with its second value set.
    if (status == NoPower) return server.push(12102, kGrowth.price(level(server, kGrowth, number)));
    if (status != Done) return server.push(12102, status);
    rise(server, kGrowth, number);
    recordDeed(server, TaskSort::ID_34_Cultivate, number);
    showGrowth(server, request);
}

/// Their help in fights changes no stat, but it counts for the power.
Value helpers(GameServer& server)
{
    // kAllies is the first growth that counts, not how many do. Guardian levels of 2 and 1 with a
    // third growth of level 4 make 7 levels, so 84 power.
    constexpr int kForALevel = 12, kAllies = 3; // growths 3 and 4 make partners fight better
    int levels = 0;
    for (int number = 1; number <= 4; ++number) levels += level(server, kGuardians, number);
    for (int number = kAllies; number <= 4; ++number) levels += level(server, kGrowth, number);
    return Value::record({{"Power", kForALevel * levels}});
}

/// Sends what guardians and growth give, since a change may have been lost.
void tellPowers(GameServer& server)
{
    Value values = Value::record();
    // The values are read from the player and not worked out from the levels again, so a changed
    // formula doesn't show through this.
    for (const Powers* powers : {&kGuardians, &kGrowth})
        for (const Power& power : powers->list) values.set(power.value, server.player[power.value]);
    changeAll(server, values);
}

const OnReturn again{tellPowers};
const Bonuses bonuses{"Magic", arraySums};
const Bonuses helped{"Helper", helpers};
const OnDeed stagesWon{feedArrays};
const Answers powers{
    {12100, listGrowth},    {12101, showGrowth}, {12102, raiseGrowth},  {12300, showGuardian},
    {12301, raiseGuardian}, {13400, listArrays}, {13401, breakThrough}, {13402, openArray},
};

} // namespace

// Fills each purse up to the price of the next level of its first entry and never lowers it. With
// that entry at level 3 the price is 10 + 15 * 3 = 55, so 40 becomes 55 while 80 stays.
void givePower(GameServer& server)
{
    for (const Powers* powers : {&kGuardians, &kGrowth}) {
        int need = powers->need(level(server, *powers, 1));
        if (server.player[powers->purse].toInt() < need) server.player.set(powers->purse, need);
    }
}
