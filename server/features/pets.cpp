// Pets: the catalogue, levels and ranks, and who follows the captain.
#include "server/State.h"

namespace
{

constexpr int kFood = 43, kStone = 42, kHighest = 30, kBestRank = 3, kUpgradesADay = 50;

Value kindOf(Peer& peer, const Value& pet) { return find(peer.data("pets"), "PetSortId", pet["PetSortId"]); }

/// The stats that a pet raises. They grow with its level; a rank counts as five levels.
Value abilities(const Value& kind, int lv, int rank)
{
    Value list = Value::list();
    for (const Value& effect : kind["Effects"]) {
        int eff = effect[0].toInt();
        list.push(Value::record(
            {{"EffId", eff}, {"EffName", nameOf(eff)}, {"EffNum", int(effect[1].toReal() * (lv + 5 * (rank - 1)))}}));
    }
    return list;
}

Value shownPet(Peer& peer, const Value& pet)
{
    Value kind = kindOf(peer, pet), record = pet.copy();
    record.merge(Value::record({{"PetId", pet["Id"]},
                                {"Name", kind["Name"]},
                                {"SkillInfo", kind["SkillInfo"]},
                                {"BigPic", "petBig" + pet["PetSortId"].toText()},
                                {"AbilityList", abilities(kind, pet["Lv"].toInt(), pet["Rank"].toInt())}}));
    return record;
}

Value petOf(Peer& peer, const Request& request) { return find(part(peer, "Pets"), "Id", request.number(0)); }

Value needed(Peer& peer, int goods, int count)
{
    Value record = peer.goods(goods);
    record.merge(Value::record({{"NeedNum", count}, {"NowNum", owned(peer, goods)}}));
    return record;
}

void changed(Peer& peer, std::initializer_list<Value> pets)
{
    Value list = Value::list();
    for (const Value& pet : pets)
        if (pet.isRecord()) list.push(shownPet(peer, pet));
    peer.push(13805, list);
    refresh(peer);
}

void catalogue(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& kind : peer.data("pets")) {
        int sort = kind["PetSortId"].toInt();
        list.push(Value::record({{"Id", sort},
                                 {"PetSortId", sort},
                                 {"Name", kind["Name"]},
                                 {"BigPic", "petBig" + std::to_string(sort)},
                                 {"IsBuy", find(part(peer, "Pets"), "PetSortId", sort).isRecord()},
                                 {"From", kind["From"]},
                                 {"SkillInfo", kind["SkillInfo"]},
                                 {"AbilityList", abilities(kind, 1, 1)}}));
    }
    peer.push(13700, list);
}

void list(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& pet : part(peer, "Pets")) list.push(shownPet(peer, pet));
    peer.push(13800, list);
}

// Levels ------------------------------------------------------------------------------------------

int gold(const Value& pet) { return 200 * pet["Lv"].toInt(); }
int maxExp(const Value& pet) { return 20 + 20 * pet["Lv"].toInt(); }
int crystals(const Value& pet) { return 5 + pet["Lv"].toInt(); }

void previewLevel(Peer& peer, const Request& request)
{
    Value pet = petOf(peer, request);
    if (pet.isAbsent()) return;
    int lv = pet["Lv"].toInt();
    peer.push(13801, Value::record({{"PetId", pet["Id"]},
                                    {"NextLv", lv + 1},
                                    {"NextAbilityList", abilities(kindOf(peer, pet), lv + 1, pet["Rank"].toInt())},
                                    {"NeedGameMoney", gold(pet)},
                                    {"NeedMoney", crystals(pet)},
                                    {"NowUpNum", today(peer)["PetUps"].toInt()},
                                    {"MaxUpNum", kUpgradesADay},
                                    {"NowExp", pet["NowExp"].toInt()},
                                    {"MaxExp", maxExp(pet)},
                                    {"GoodsInfo", needed(peer, kFood, 1)}}));
}

void raise(Peer& peer, const Request& request)
{
    enum { Fed = 1, Twice = 2, Paid = 3, NoGold = -1, NoFood = -2, NoCrystals = -3, LevelTooLow = -4 };
    constexpr int kMeal = 20, kFeast = 60;
    Value pet = petOf(peer, request);
    bool pays = request.number(1) == 1;
    int ups = today(peer)["PetUps"].toInt(), lv = pet["Lv"].toInt();
    auto answer = [&](int status) { peer.push(13802, status); };
    if (pet.isAbsent() || lv >= kHighest || lv > peer.player["UserLv"].toInt() + 10) return answer(LevelTooLow);
    if (ups >= kUpgradesADay) return say(peer, "今日升级次数已用完"), answer(0);
    if (pays && !spend(peer, "Money", crystals(pet))) return answer(NoCrystals);
    if (!pays && !owned(peer, kFood)) return answer(NoFood);
    if (!pays && !spend(peer, "GameMoney", gold(pet))) return answer(NoGold);
    if (!pays) take(peer, kFood);
    bool twice = !pays && pick(5) == 0;
    int exp = pet["NowExp"].toInt() + (pays ? kFeast : twice ? 2 * kMeal : kMeal);
    for (; exp >= maxExp(pet) && pet["Lv"].toInt() < kHighest; pet.set("Lv", pet["Lv"].toInt() + 1)) exp -= maxExp(pet);
    pet.set("NowExp", exp);
    today(peer).set("PetUps", ups + 1);
    answer(pays ? Paid : twice ? Twice : Fed);
    changed(peer, {pet});
}

// Ranks -------------------------------------------------------------------------------------------

void previewRank(Peer& peer, const Request& request)
{
    Value pet = petOf(peer, request);
    if (pet.isAbsent()) return;
    int rank = pet["Rank"].toInt();
    peer.push(13803, Value::record({{"PetId", pet["Id"]},
                                    {"NextRank", rank + 1},
                                    {"NextAbilityList", abilities(kindOf(peer, pet), pet["Lv"].toInt(), rank + 1)},
                                    {"GoodsList",
                                     Value::list({needed(peer, kFood, 10 * rank), needed(peer, kStone, 2 * rank)})}}));
}

void advance(Peer& peer, const Request& request)
{
    enum { Done = 0, LevelTooLow = -1, NoMaterials = -2, AtEnd = -3 };
    Value pet = petOf(peer, request);
    int rank = pet["Rank"].toInt();
    auto answer = [&](int status) { peer.push(13804, status); };
    if (rank >= kBestRank) return answer(AtEnd);
    if (pet["Lv"].toInt() < 10 * rank) return answer(LevelTooLow);
    if (owned(peer, kFood) < 10 * rank || owned(peer, kStone) < 2 * rank) return answer(NoMaterials);
    take(peer, kFood, 10 * rank);
    take(peer, kStone, 2 * rank);
    pet.set("Rank", rank + 1);
    answer(Done);
    changed(peer, {pet});
}

void sendOut(Peer& peer, const Request& request)
{
    enum { Done = 0, Already = -1, NotOwned = -2 };
    Value pet = petOf(peer, request), old = find(part(peer, "Pets"), "Status", 1);
    if (pet.isAbsent()) return peer.push(13806, NotOwned);
    if (pet == old) return peer.push(13806, Already);
    if (old.isRecord()) old.set("Status", 0);
    pet.set("Status", 1);
    peer.push(13806, Done);
    changed(peer, {pet, old});
    showInStreet(peer);
}

Value sums(Peer& peer)
{
    Value sums = Value::record();
    for (const Value& pet : part(peer, "Pets"))
        for (const Value& ability : abilities(kindOf(peer, pet), pet["Lv"].toInt(), pet["Rank"].toInt())) {
            const char* stat = statOf(ability["EffId"].toInt());
            sums.set(stat, sums[stat].toInt() + ability["EffNum"].toInt());
        }
    return sums;
}

const Bonuses bonuses{"Pet", sums};
const Answers pets{{13700, catalogue},   {13800, list},    {13801, previewLevel}, {13802, raise},
                   {13803, previewRank}, {13804, advance}, {13806, sendOut}};

} // namespace
