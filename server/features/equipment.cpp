// The hero window: strengthening, advancing and recasting what heroes wear, and the gems in it.
#include "server/Features.h"

#include "data/HeroClass.h"
#include "platform/time/Clock.h"

#include <algorithm>

namespace
{

// Answers the requests about worn equipment and gems. A handler finds the item by its bag id with
// worn(), tests what could refuse the request, takes the price, writes the result into the item's
// record and sends it back through changed(). What the client sees, and most limits, come from
// shown(), while the stored record holds the level, recast numbers and gems. Previews do the same
// work on a copy. Strengthening also feeds a cooling time kept in the feature state "Cooling" and
// mirrored in the player's record.
constexpr int kAdvance[][2] = {{GoodsId::RefiningStone, 3}, {GoodsId::Iron, 10}}; // material, count
constexpr int kRecastStones = 4, kRecastNeeds = 2;
constexpr int kCoolStep = 30, kCoolMost = 300;

/// A worn item and who wears it.
struct Worn {
    // `item` is the stored record and takes the writes. `shown` is worked out once at lookup, so
    // after a write to `item` it still describes the state before.
    Value hero, item, shown;
    bool isAtCap() const { return shown["StrengthenLv"].toInt() >= shown["MaxLv"].toInt(); }
};

// Looks through the equipment of each hero and stops at the first item with this bag id. Without a
// match all three values stay empty, so callers test `item` before they change anything.
Worn worn(GameServer& server, int bagId)
{
    for (const Value& hero : server.player["RoleList"])
        if (Value item = find(hero["Equips"], "UserBagId", bagId); item.isRecord())
            return {hero, item, shown(server, item)};
    return {};
}

void showHero(GameServer& server, const Request& request)
{
    Value shownHero = hero(server, request.number(0)), list = Value::list();
    if (shownHero.isAbsent()) return;
    for (const Value& item : shownHero["Equips"]) list.push(shown(server, item));
    // RoleId 3 with FashionId 2 gives the picture "rolePic3_2".
    std::string look = shownHero["RoleId"].toText() + "_" + shownHero["FashionId"].toText();
    server.push(10101, Value::record({{"RoleId", shownHero["RoleId"]},
                                      {"BigPic", "rolePic" + look},
                                      {"Lv", shownHero["Lv"]},
                                      {"EquipList", list}}));
}

/// Sends the values that depend on the changed item, then the item.
void changed(GameServer& server, const Value& item)
{
    refresh(server);
    server.push(10111, Value::list({shown(server, item)}));
}

// Strengthening -----------------------------------------------------------------------------------

/// The price in gold. It grows as fast as the income from gold runs.
int price(const Value& item, int more = 0)
{
    // `more` asks for the price that many levels above the present one, without touching the item.
    // Level 3 costs 60 + 20 * 9 = 240, level 4 costs 380.
    int lv = item["StrengthenLv"].toInt() + more;
    return 60 + 20 * lv * lv;
}

// An item cannot outgrow its wearer: MaxLv 40 on a hero of level 35 gives 35.
int highestLv(const Worn& on) { return std::min(on.shown["MaxLv"].toInt(), on.hero["Lv"].toInt()); }

/// Adds cooling time for a strengthening. From five minutes on nothing can be strengthened until all of it has passed.
Value cooling(GameServer& server, int more = 0)
{
    // The stored end is turned into seconds left and added to the present again, so a wait that
    // ran out long ago does not swallow new cooling time.
    double now = Clock::unixSeconds(),
           end = now + secondsUntil(featureState(server, "Cooling")["End"].toReal(), 2 * kCoolMost);
    end = vip(server, Privilege::NoCooling) ? now : end + more;
    int left = int(end - now);
    // The old flag is read before it is overwritten, which makes the stop stick. At 310 seconds
    // left it goes on, at 120 it is still on, at 0 it goes off. A wait that only ever grew to 120
    // leaves it off.
    bool stops = left > 0 && (left >= kCoolMost || server.player["IsStopStrengthen"].toBool());
    featureState(server, "Cooling").set("End", end);
    server.player.merge(Value::record({{"IsStopStrengthen", stops}, {"TimeNum", left}}));
    return Value::record({{"IsStopStrengthen", stops}, {"TimeNum", left}});
}

void preview(GameServer& server, const Request& request)
{
    Worn on = worn(server, request.number(0));
    if (on.item.isAbsent()) return;
    // The higher level is set on a copy, so that looking at the preview does not strengthen the
    // worn item.
    Value next = on.item.copy(), effects = Value::list();
    next.set("StrengthenLv", next["StrengthenLv"].toInt() + 1);
    Value now = on.shown["EffList"], after = shown(server, next)["EffList"];
    auto sum = [](const Value& effect) { return effect["EffNum"].toInt() + effect["WashNum"].toInt(); };
    // Both effect lists are matched by position, which needs shown() to list the effects in the
    // same order at either level.
    for (int i = 0; i < after.size(); ++i)
        effects.push(
            Value::record({{"EffName", after[i]["EffName"]}, {"NowNum", sum(now[i])}, {"NextNum", sum(after[i])}}));
    // Called without extra seconds, this only brings the wait up to date and reports it.
    Value answer = cooling(server);
    answer.merge(Value::record({{"NeedGameMoney", price(on.item)}, {"EffList", effects}}));
    server.push(10112, answer);
}

// The status sent with 10113, for strengthening and advancing alike.
enum Refusal { Done = 0, Gone = -1, NoGold = -2, NoMaterial = -3, LevelTooLow = -4, Highest = -5 };

// Raises the item by up to `times` levels and stops early at the limit or when the gold runs out.
// One level gained is enough for Done.
int strengthen(GameServer& server, const Worn& on, int times)
{
    int lv = on.item["StrengthenLv"].toInt(), most = highestLv(on);
    // At the item's own cap the answer is Highest. Otherwise the hero's level is what holds it
    // back.
    if (lv >= most) return on.isAtCap() ? Highest : LevelTooLow;
    int done = 0;
    // spend() stands last so that no gold goes for a level that is not allowed. The price is read
    // anew each round because set() has just raised it: from level 3 with 1000 gold, 240 and 380
    // are paid, the next 560 is not, and the item ends at level 5.
    for (; done < times && lv < most && spend(server, "GameMoney", price(on.item)); ++done)
        on.item.set("StrengthenLv", ++lv);
    if (!done) return NoGold;
    // The deed counts the levels gained, while reached() gets the level arrived at.
    recordDeed(server, TaskSort::ID_4_Intensify, on.shown["EquipSortId"].toInt(), done);
    reached(server, TaskSort::ID_38_EquipUp, on.shown["EquipSortId"].toInt(), lv);
    return Done;
}

bool hasForAdvance(GameServer& server)
{
    return std::ranges::all_of(kAdvance, [&](auto& need) { return owned(server, need[0]) >= need[1]; });
}

int advance(GameServer& server, const Worn& on)
{
    // All materials are checked before any is taken, so a lack of the second does not cost the
    // first.
    if (!hasForAdvance(server)) return NoMaterial;
    for (auto [material, count] : kAdvance) take(server, material, count);
    // Only the kind of item changes. Level, recast numbers and gems stay in the record.
    on.item.set("GoodsId", on.shown["AutoEquipId"]);
    recordDeed(server, TaskSort::ID_37_BreakEquip, on.shown["EquipSortId"].toInt());
    return Done;
}

void raise(GameServer& server, const Request& request)
{
    Worn on = worn(server, request.number(0));
    // The same request strengthens or advances: an item at its cap with a successor advances, one
    // at its cap without a successor gets Highest from strengthen().
    bool advances = on.isAtCap() && on.shown["AutoEquipId"].toInt() > 0;
    int status = on.item.isAbsent() ? Gone
                 : advances         ? advance(server, on)
                                    : strengthen(server, on, request.number(1) ? 10 : 1);
    server.push(10113, status);
    if (status != Done) return;
    // One request adds 30 seconds once, even when it gained ten levels. Advancing adds none.
    if (!advances) cooling(server, kCoolStep); // the next preview tells it
    changed(server, on.item);
}

void previewAdvance(GameServer& server, const Request& request)
{
    Worn on = worn(server, request.number(0));
    // An item without a successor gets no answer at all.
    if (on.shown["AutoEquipId"].toInt() < 1) return;
    Value next = on.item.copy(), materials = Value::list();
    next.set("GoodsId", on.shown["AutoEquipId"]);
    for (auto [material, count] : kAdvance) {
        materials.push(server.goods(material));
        materials.back().merge(Value::record({{"Need", 1}, {"NeedNum", count}, {"NowNum", owned(server, material)}}));
    }
    server.push(10114, Value::record({{"NextEquipInfo", shown(server, next)}, {"MatList", materials}}));
}

/// Tells what it costs to end the wait, or ends it. The price of a wait that is over is 0.
void clearCooling(GameServer& server, const Request& request)
{
    constexpr int kNoCrystals = -1;
    Value now = cooling(server);
    // Only a stopped player pays: 5 crystals and 5 more for each whole minute left. 310 seconds
    // cost 5 + 5 * 5 = 30.
    int crystals = now["IsStopStrengthen"].toBool() ? 5 + now["TimeNum"].toInt() / 60 * 5 : 0;
    if (request.number(0)) return server.push(10116, crystals);
    if (!spend(server, "Money", crystals)) return server.push(10116, kNoCrystals);
    // The end must be reset before cooling() runs, since that works out the wait and the stop flag
    // from it.
    featureState(server, "Cooling").set("End", 0);
    server.push(10115, cooling(server));
}

// Recasting ---------------------------------------------------------------------------------------

int recastStone(const Worn& on)
{
    // Ranks outside 1 to 4 use the nearest stone, so rank 6 takes the fourth. The gold price below
    // is not limited this way.
    return GoodsId::FirstRecastStone + std::clamp(on.shown["Rank"].toInt(), 1, kRecastStones) - 1;
}
int recastPrice(const Worn& on) { return 500 * on.shown["Rank"].toInt(); }

void previewRecast(GameServer& server, const Request& request)
{
    Worn on = worn(server, request.number(0));
    if (on.item.isAbsent()) return;
    Value stones = Value::list();
    for (int i = 0; i < kRecastStones; ++i)
        stones.push(Value::record(
            {{"MatId", GoodsId::FirstRecastStone + i}, {"NowNum", owned(server, GoodsId::FirstRecastStone + i)}}));
    server.push(10122, Value::record({{"MatList", stones},
                                      {"MatId", recastStone(on)},
                                      {"NeedNum", kRecastNeeds},
                                      {"NeedGameMoney", recastPrice(on)}}));
}

void recast(GameServer& server, const Request& request)
{
    enum { NoItem = -1, NoStones = -2, NoMoney = -3 };
    Worn on = worn(server, request.number(0));
    if (on.item.isAbsent()) return server.push(10123, NoItem);
    // The stones are only counted here. Spending the gold comes next and can still fail, so they
    // are taken after it.
    if (owned(server, recastStone(on)) < kRecastNeeds) return server.push(10123, NoStones);
    if (!spend(server, "GameMoney", recastPrice(on))) return server.push(10123, NoMoney);
    take(server, recastStone(on), kRecastNeeds);
    Value gains = Value::list();
    for (const Value& effect : on.shown["EffList"]) {
        int most = effect["MaxWashNum"].toInt();
        // Each recast improves every effect by at least 1 until its maximum. With a maximum of 50
        // and 20 so far, pick(11) adds 0 to 10, giving 21 to 31; from 48 the result cannot pass
        // 50.
        gains.push(std::min(most, effect["WashNum"].toInt() + 1 + pick(1 + most / 5)));
    }
    // The numbers are stored without names, in the order of EffList.
    on.item.set("Wash", gains);
    recordDeed(server, TaskSort::ID_23_Recast, on.shown["EquipSortId"].toInt());
    changed(server, on.item);
}

// Gems --------------------------------------------------------------------------------------------

void listGems(GameServer& server, const Request&)
{
    Value gems = Value::list();
    for (const Value& stack : server.player["Bag"])
        if (Value gem = shown(server, stack); gem["GoodsSortId"].toInt() == GoodsSort::Jewel) gems.push(gem);
    server.push(10120, gems);
}

// What a gem is worth as food: the value of its rank and the experience gathered since.
int worth(const Value& gem) { return gem["Exp"].toInt() + gem["JewelExp"].toInt(); }
bool isHighest(const Value& gem) { return !gem["NextEffNum"].toInt(); }

/// Merges gems into the main one, which gets their experience and may rise several ranks.
void merge(GameServer& server, const Request& request)
{
    enum { Merged = 0, GemGone = -1, NoMoney = -2, NoGems = -3, Highest = -4 };
    Value main = stack(server, request.number(0)), fed = Value::list();
    int sum = 0;
    // Unknown ids, the main gem and repeats are skipped, so nothing is counted or consumed twice.
    // With main gem 7, "7,8,8" feeds only 8.
    for (auto& id : split(request.field(1), ","))
        if (Value gem = stack(server, Value(id).toInt()); gem.isRecord() && !(gem == main) && fed.indexOf(gem) < 0)
            fed.push(gem), sum += worth(shown(server, gem));
    // The order matters: spend() comes last and so takes gold only when nothing else refuses. The
    // price is one gold for each point of experience.
    int status = main.isAbsent()                    ? GemGone
                 : isHighest(shown(server, main))   ? Highest
                 : fed.empty()                      ? NoGems
                 : !spend(server, "GameMoney", sum) ? NoMoney
                                                    : Merged;
    server.push(10117, status);
    if (status != Merged) return;
    for (const Value& gem : fed) takeFrom(server, gem);
    int exp = main["JewelExp"].toInt() + sum;
    // shown() is asked again after each rise because MaxExp belongs to the rank. With 250
    // experience and limits of 100, then 200, the gem rises once and keeps 150. The ranks of a gem
    // must have consecutive GoodsIds.
    for (Value now = shown(server, main); !isHighest(now) && exp >= now["MaxExp"].toInt(); now = shown(server, main)) {
        exp -= now["MaxExp"].toInt();
        main.set("GoodsId", main["GoodsId"].toInt() + 1);
    }
    main.set("JewelExp", exp);
    server.push(10121, Value::list({shown(server, main)}));
}

void inlay(GameServer& server, const Request& request)
{
    enum { GemGone = -1, NoPlace = -2, Unfit = -3, Twice = -4 };
    Worn on = worn(server, request.number(0));
    Value gem = stack(server, request.number(1)), kind = shown(server, gem);
    int slot = request.number(2);
    auto refuse = [&](int status) { server.push(10118, status); };
    if (on.item.isAbsent() || kind["GoodsSortId"].toInt() != GoodsSort::Jewel) return refuse(GemGone);
    // The range is tested before the slot number is used as an index.
    if (slot < 1 || slot > 2 || on.item[kGemSlots[slot - 1]].isRecord()) return refuse(NoPlace);
    // A gem fits only where the item already has the effect that it strengthens.
    if (find(on.shown["EffList"], "EffId", kind["EffId"]).isAbsent()) return refuse(Unfit);
    // 2 - slot is the index of the other place: slot 1 looks at index 1, slot 2 at index 0.
    if (on.shown[kGemSlots[2 - slot]]["EffId"] == kind["EffId"]) return refuse(Twice);
    // Copied before takeFrom() changes the bag.
    Value set = gem.copy();
    takeFrom(server, gem);
    on.item.set(kGemSlots[slot - 1], set);
    changed(server, on.item);
    recordDeed(server, Deed::GemsSet);
}

void takeOut(GameServer& server, const Request& request)
{
    constexpr int kNoGem = -1, kItemGone = -4;
    Worn on = worn(server, request.number(0));
    int slot = request.number(1);
    // Any other slot number leaves the gem empty and ends in kNoGem, without reading past the two
    // places.
    Value gem = slot == 1 || slot == 2 ? on.item[kGemSlots[slot - 1]] : Value();
    if (on.item.isAbsent()) return server.push(10119, kItemGone);
    if (gem.isAbsent()) return server.push(10119, kNoGem);
    on.item.remove(kGemSlots[slot - 1]); // free, since no window shows a price
    server.player["Bag"].push(gem);
    changed(server, on.item);
    server.push(10121, Value::list({shown(server, gem)}));
    // Success is told by the slot, 1 or 2; refusals are negative.
    server.push(10119, slot);
}

/// A hero's equipment of that sort.
Worn wornBy(GameServer& server, const Value& hero, int sort)
{
    for (const Value& item : hero["Equips"])
        if (Worn on{hero, item, shown(server, item)}; on.shown["EquipSortId"].toInt() == sort) return on;
    return {};
}

// Which handler answers which request code. 10111, 10115 and 10121 are only sent, so they have no
// entry.
const Answers equipment{
    {10101, showHero},     {10112, preview},       {10113, raise},  {10114, previewAdvance},
    {10116, clearCooling}, {10117, merge},         {10118, inlay},  {10119, takeOut},
    {10120, listGems},     {10122, previewRecast}, {10123, recast},
};

} // namespace

bool mayStrengthen(GameServer& server, int sort, int times)
{
    Worn on = wornBy(server, heroOfClass(server, HeroClass::Warrior), sort);
    int gold = 0;
    // Adds up the rising prices: two levels from level 3 need 240 + 380 = 620 gold. Unlike
    // strengthen(), this wants all of the levels to be possible.
    for (int i = 0; i < times; ++i) gold += price(on.item, i);
    return on.item["StrengthenLv"].toInt() + times <= highestLv(on) && server.player["GameMoney"].toInt() >= gold;
}

int captainsRecastStone(GameServer& server)
{
    constexpr int kSorts = 4;
    // Sorts run from 1 to 4. recastStone() limits the rank, so the result is one of the four
    // stones.
    return recastStone(wornBy(server, captain(server), 1 + pick(kSorts)));
}

bool mayAdvance(GameServer& server, int sort)
{
    Worn on = wornBy(server, heroOfClass(server, HeroClass::Warrior), sort);
    // The same conditions under which raise() advances an item and advance() does not refuse.
    return on.item.isRecord() && on.isAtCap() && on.shown["AutoEquipId"].toInt() > 0 && hasForAdvance(server);
}
