// Pets: the catalogue, levels and ranks, and who follows the captain.
#include "server/State.h"

namespace
{

// Answers the window's requests about pets: it lists and previews them, and raises, ranks up or
// sends out one of them. A request finds its pet through petOf, which gives the record in the
// player's state itself, so what raise, advance and sendOut set on it is kept. Those three first
// answer with a status and then call changed, which sends the new look of the pet and refreshes
// the player. What a pet gives is worked out in abilities alone, so previews, lists and the
// bonuses from sums agree.
constexpr int kHighest = 30, kBestRank = 3, kUpgradesADay = 50;

Value kindOf(GameServer& server, const Value& pet) { return find(server.data("pets"), "PetSortId", pet["PetSortId"]); }

/// The stats that a pet raises. They grow with its level; a rank counts as five levels.
Value abilities(const Value& kind, int lv, int rank)
{
    // Rank 1 adds nothing: a pet of level 10 counts as 10 levels at rank 1 and as 20 at rank 3.
    // The fraction is cut off, so an effect of 0.5 a level gives 3 at level 7.
    Value list = Value::list();
    for (const Value& effect : kind["Effects"]) {
        int eff = effect[0].toInt();
        list.push(Value::record(
            {{"EffId", eff}, {"EffName", nameOf(eff)}, {"EffNum", int(effect[1].toReal() * (lv + 5 * (rank - 1)))}}));
    }
    return list;
}

Value shownPet(GameServer& server, const Value& pet)
{
    // The fields for the window go into a copy. Merged into the pet itself, they would stay in the
    // player's state and grow stale with the next level.
    Value kind = kindOf(server, pet), record = pet.copy();
    record.merge(Value::record({{"PetId", pet["Id"]},
                                {"Name", kind["Name"]},
                                {"SkillInfo", kind["SkillInfo"]},
                                {"BigPic", "petBig" + pet["PetSortId"].toText()},
                                {"AbilityList", abilities(kind, pet["Lv"].toInt(), pet["Rank"].toInt())}}));
    return record;
}

// Absent if the player has no pet with this id, so callers check for that before they use the
// record.
Value petOf(GameServer& server, const Request& request)
{
    return find(featureState(server, "Pets"), "Id", request.number(0));
}

Value needed(GameServer& server, int goods, int count)
{
    Value record = server.goods(goods);
    record.merge(Value::record({{"NeedNum", count}, {"NowNum", owned(server, goods)}}));
    return record;
}

void changed(GameServer& server, std::initializer_list<Value> pets)
{
    // Absent entries are skipped, because sendOut also passes the former follower, and there may
    // have been none.
    Value list = Value::list();
    for (const Value& pet : pets)
        if (pet.isRecord()) list.push(shownPet(server, pet));
    server.push(13805, list);
    refresh(server);
}

void catalogue(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& kind : server.data("pets")) {
        int sort = kind["PetSortId"].toInt();
        // The catalogue shows kinds, not owned pets, so the sort also serves as the id and the
        // abilities are those of level 1 and rank 1.
        list.push(Value::record({{"Id", sort},
                                 {"PetSortId", sort},
                                 {"Name", kind["Name"]},
                                 {"BigPic", "petBig" + std::to_string(sort)},
                                 {"IsBuy", find(featureState(server, "Pets"), "PetSortId", sort).isRecord()},
                                 {"From", kind["From"]},
                                 {"SkillInfo", kind["SkillInfo"]},
                                 {"AbilityList", abilities(kind, 1, 1)}}));
    }
    server.push(13700, list);
}

void list(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& pet : featureState(server, "Pets")) list.push(shownPet(server, pet));
    server.push(13800, list);
}

// Levels ------------------------------------------------------------------------------------------

int gold(const Value& pet) { return 200 * pet["Lv"].toInt(); }
// The experience that leads from this level to the next: 40 at level 1, 60 at level 2.
int maxExp(const Value& pet) { return 20 + 20 * pet["Lv"].toInt(); }
int crystals(const Value& pet) { return 5 + pet["Lv"].toInt(); }

void previewLevel(GameServer& server, const Request& request)
{
    Value pet = petOf(server, request);
    if (pet.isAbsent()) return;
    int lv = pet["Lv"].toInt();
    // Gold, crystals, food and the bar come from the same functions and amounts that raise uses. A
    // price changed in only one of the two places would show the player a wrong one.
    server.push(13801, Value::record({{"PetId", pet["Id"]},
                                      {"NextLv", lv + 1},
                                      {"NextAbilityList", abilities(kindOf(server, pet), lv + 1, pet["Rank"].toInt())},
                                      {"NeedGameMoney", gold(pet)},
                                      {"NeedMoney", crystals(pet)},
                                      {"NowUpNum", today(server)["PetUps"].toInt()},
                                      {"MaxUpNum", kUpgradesADay},
                                      {"NowExp", pet["NowExp"].toInt()},
                                      {"MaxExp", maxExp(pet)},
                                      {"GoodsInfo", needed(server, GoodsId::PetFood, 1)}}));
}

void raise(GameServer& server, const Request& request)
{
    enum { Fed = 1, Twice = 2, Paid = 3, NoGold = -1, NoFood = -2, NoCrystals = -3, LevelTooLow = -4, Highest = -5 };
    constexpr int kMeal = 20, kFeast = 60;
    Value pet = petOf(server, request);
    bool pays = request.number(1) == 1;
    int ups = today(server)["PetUps"].toInt(), lv = pet["Lv"].toInt();
    auto answer = [&](int status) { server.push(13802, status); };
    // An absent pet reads as level 0, so it passes this test and is refused by the next one.
    if (lv >= kHighest) return answer(Highest);
    // A pet may be fed while it is at most 10 levels above the player: with a player of level 5 it
    // is still fed at level 15, but not at 16.
    if (pet.isAbsent() || lv > server.player["UserLv"].toInt() + 10) return answer(LevelTooLow);
    if (ups >= kUpgradesADay) return showMessage(server, "今日升级次数已用完"), answer(0);
    // Either crystals alone pay, or food and gold together. Food is looked up before gold is
    // spent, so that a lack of food costs nothing, and it is taken only once the gold is paid.
    if (pays && !spend(server, "Money", crystals(pet))) return answer(NoCrystals);
    if (!pays && !owned(server, GoodsId::PetFood)) return answer(NoFood);
    if (!pays && !spend(server, "GameMoney", gold(pet))) return answer(NoGold);
    if (!pays) take(server, GoodsId::PetFood);
    // One outcome of five doubles a meal from 20 to 40. A feast for crystals is fixed at 60.
    bool twice = !pays && pick(5) == 0;
    int exp = pet["NowExp"].toInt() + (pays ? kFeast : twice ? 2 * kMeal : kMeal);
    // The body runs before the level goes up, so the bar taken off is that of the old level. At
    // level 1 with 30 experience a meal of 20 makes 50, which leaves 10 at level 2.
    for (; exp >= maxExp(pet) && pet["Lv"].toInt() < kHighest; pet.set("Lv", pet["Lv"].toInt() + 1)) exp -= maxExp(pet);
    pet.set("NowExp", exp);
    // Meals and feasts share one count for the day, over all pets.
    today(server).set("PetUps", ups + 1);
    answer(pays ? Paid : twice ? Twice : Fed);
    changed(server, {pet});
}

// Ranks -------------------------------------------------------------------------------------------

void previewRank(GameServer& server, const Request& request)
{
    Value pet = petOf(server, request);
    if (pet.isAbsent()) return;
    int rank = pet["Rank"].toInt();
    server.push(13803, Value::record({{"PetId", pet["Id"]},
                                      {"NextRank", rank + 1},
                                      {"NextAbilityList", abilities(kindOf(server, pet), pet["Lv"].toInt(), rank + 1)},
                                      {"GoodsList", Value::list({needed(server, GoodsId::PetFood, 10 * rank),
                                                                 needed(server, GoodsId::RefiningStone, 2 * rank)})}}));
}

void advance(GameServer& server, const Request& request)
{
    enum { Done = 0, LevelTooLow = -1, NoMaterials = -2, AtEnd = -3 };
    Value pet = petOf(server, request);
    int rank = pet["Rank"].toInt();
    auto answer = [&](int status) { server.push(13804, status); };
    // Going from rank 1 to 2 takes level 10, 10 food and 2 stones; from 2 to 3 it takes level 20,
    // 20 food and 4 stones. previewRank shows the same amounts, so both must change together.
    if (rank >= kBestRank) return answer(AtEnd);
    if (pet["Lv"].toInt() < 10 * rank) return answer(LevelTooLow);
    // Both materials are checked before either is taken, so a refusal leaves the bag as it was.
    if (owned(server, GoodsId::PetFood) < 10 * rank || owned(server, GoodsId::RefiningStone) < 2 * rank)
        return answer(NoMaterials);
    take(server, GoodsId::PetFood, 10 * rank);
    take(server, GoodsId::RefiningStone, 2 * rank);
    pet.set("Rank", rank + 1);
    answer(Done);
    changed(server, {pet});
}

void sendOut(GameServer& server, const Request& request)
{
    enum { Done = 0, Already = -1, NotOwned = -2 };
    Value pet = petOf(server, request), old = find(featureState(server, "Pets"), "Status", 1);
    if (pet.isAbsent()) return server.push(13806, NotOwned);
    // Without this test the same record would be both the old and the new follower.
    if (pet == old) return server.push(13806, Already);
    // At most one pet has Status 1. The old one loses it here, and both go to the window so that
    // it can redraw the two.
    if (old.isRecord()) old.set("Status", 0);
    pet.set("Status", 1);
    server.push(13806, Done);
    changed(server, {pet, old});
    showInStreet(server);
}

Value sums(GameServer& server)
{
    Value sums = Value::record();
    // Every owned pet counts, not just the one that is out. The fractions are already cut off for
    // each pet, so two pets with 3.5 each add 6, not 7.
    for (const Value& pet : featureState(server, "Pets"))
        for (const Value& ability : abilities(kindOf(server, pet), pet["Lv"].toInt(), pet["Rank"].toInt())) {
            const char* stat = statOf(ability["EffId"].toInt());
            sums.set(stat, sums[stat].toInt() + ability["EffNum"].toInt());
        }
    return sums;
}

const Bonuses bonuses{"Pet", sums};
const Answers pets{{13700, catalogue},   {13800, list},    {13801, previewLevel}, {13802, raise},
                   {13803, previewRank}, {13804, advance}, {13806, sendOut}};

} // namespace
