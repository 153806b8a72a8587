// Goods: their kinds, the stacks in the bag, and gaining them.
#include "data/GoodsSort.h"
#include "server/State.h"

#include <algorithm>
#include <fmt/format.h>

namespace
{

// The records of these kinds are computed; each range of ids begins after this number. All others are in the data.
constexpr int kGems = 500, kEquipment = 1000, kOutfits = 2000, kPets = 3000, kHeroes = 4000, kSkills = 10000,
              kRanks = 5;

constexpr std::pair<int, const char*> kSorts[] = {
    {GoodsSort::Equip, "装备"},        {GoodsSort::Item, "道具"},     {GoodsSort::Material, "材料"},
    {GoodsSort::Money, "货币"},        {GoodsSort::Task, "任务物品"}, {GoodsSort::GameMoney, "货币"},
    {GoodsSort::LightStone, "曜晶石"}, {GoodsSort::CardPart, "残页"}, {GoodsSort::Jewel, "宝石"},
    {GoodsSort::Skill, "技能"},
};

const char* nameOfSort(int sort)
{
    for (auto [id, name] : kSorts)
        if (id == sort) return name;
    return "道具";
}

/// 500 + effect id * 10 + rank, from 1 to 10
Value gem(int id)
{
    constexpr const char* kPics[] = {"", "atk", "matk", "mp", "hp", "mdef", "def", "crit"};
    constexpr const char* kPrefixes[] = {"",     "",     "中级", "高级", "极品", "神品",
                                         "灵品", "仙品", "圣品", "天品", "至尊"};
    constexpr int kBase[] = {0, 12, 12, 30, 120, 10, 10, 6};
    constexpr double kGrowth[] = {0, 1, 1.7, 2.7, 4, 6, 8, 10.5, 13.5, 17, 21};
    constexpr int kHighest = 10, kPictures = 5;
    int eff = (id - kGems - 1) / 10, rank = (id - kGems - 1) % 10 + 1;
    if (id <= kGems || eff < 1 || eff > 7) return {};
    auto worth = [&](int rank) { return int(kBase[eff] * kGrowth[rank]); };
    return Value::record({{"GoodsSortId", GoodsSort::Jewel},
                          {"Name", fmt::format("{}{}宝石", kPrefixes[rank], nameOf(eff))},
                          {"Pic", fmt::format("gem_{}_{}", kPics[eff], std::min(rank, kPictures))},
                          {"Info", fmt::format("镶嵌后{} +{}。", nameOf(eff), worth(rank))},
                          {"SellPrice", 500 * rank * rank},
                          {"Rank", rank},
                          {"EffId", eff},
                          {"EffName", nameOf(eff)},
                          {"EffNum", worth(rank)},
                          {"NextEffNum", rank < kHighest ? worth(rank + 1) : 0},
                          {"Exp", 10 << (rank - 1)},
                          {"MaxExp", 20 << (rank - 1)}});
}

/// 1000 + class * 100 + equipment sort * 10 + rank
Value equipment(Peer& peer, int id)
{
    constexpr int kLevels[] = {0, 1, 4, 15, 30, 45}, kMost[] = {0, 8, 18, 30, 45, 60};
    constexpr int kPlaces[] = {0, 1, 2, 4, 3}; // rings lie in the fourth slot, necklaces in the third
    int role = (id - kEquipment) / 100, sort = id / 10 % 10, rank = id % 10;
    if (role < 1 || role > 5 || sort < 1 || sort > 4 || rank < 1 || rank > kRanks) return {};
    Value names = peer.data("equipment"), info = names["info"][sort - 1];
    return Value::record({{"GoodsSortId", GoodsSort::Equip},
                          {"EquipSortId", sort},
                          {"RoleId", role},
                          {"Name", names["ranks"][rank - 1].text() + names["names"][role - 1][sort - 1].text()},
                          {"Pic", fmt::format("equip{}_{}_{}", role, kPlaces[sort], rank)},
                          {"Info", info.isList() ? info[rank - 1] : info},
                          {"SellPrice", 400 * rank * rank},
                          {"Rank", rank},
                          {"EquipLv", kLevels[rank]},
                          {"MaxLv", kMost[rank]},
                          {"isbest", rank == kRanks},
                          {"AutoEquipId", rank < kRanks ? id + 1 : 0}});
}

Value outfit(Peer& peer, int id)
{
    Value row = peer.row("SELECT * FROM equipfashion WHERE Id = :id", {{"id", id - kOutfits}});
    if (row.isAbsent()) return {};
    return Value::record({{"GoodsSortId", GoodsSort::Item},
                          {"Name", row["Name"]},
                          {"Pic", row["Pic"]},
                          {"Info", row["Info"]},
                          {"IsSp", true},
                          {"Outfit", row["Id"]}});
}

Value pet(Peer& peer, int id)
{
    Value kind = find(peer.data("pets"), "PetSortId", id - kPets);
    if (kind.isAbsent()) return {};
    return Value::record({{"GoodsSortId", GoodsSort::Item},
                          {"Name", kind["Name"]},
                          {"Pic", "item_egg"},
                          {"Info", kind["SkillInfo"]},
                          {"IsSp", true},
                          {"Pet", kind["PetSortId"]}});
}

Value newHero(Peer& peer, int id)
{
    int role = id - kHeroes;
    Value kind = peer.data("heroes")[role - 1];
    if (kind.isAbsent()) return {};
    return Value::record({{"GoodsSortId", GoodsSort::Item},
                          {"Name", kind["Name"]},
                          {"Pic", "roletouxiang" + std::to_string(role)},
                          {"IsSp", true},
                          {"Hero", role}});
}

Value skill(Peer& peer, int id)
{
    Value row = peer.row("SELECT * FROM skill WHERE Id = :id", {{"id", id - kSkills}});
    if (row.isAbsent()) return {};
    return Value::record({{"GoodsSortId", GoodsSort::Skill},
                          {"Name", row["Name"]},
                          {"Pic", row["Pic"]},
                          {"Info", row["Info"]},
                          {"IsSp", true},
                          {"RoleId", row["RoleId"]},
                          {"SkillId", row["Id"]}});
}

Value kindOf(Peer& peer, int id)
{
    if (Value kind = peer.data("goods")[std::to_string(id)]; kind.isRecord()) return kind.copy();
    return id > kSkills      ? skill(peer, id)
           : id > kHeroes    ? newHero(peer, id)
           : id > kPets      ? pet(peer, id)
           : id > kOutfits   ? outfit(peer, id)
           : id > kEquipment ? equipment(peer, id)
                             : gem(id);
}

/// The two stats that a piece of equipment raises. Each level of strengthening adds a tenth, gems add their own value.
/// What recasting has added is listed separately.
Value effects(const Value& item)
{
    struct Effect {
        int sort, eff, base;
    };
    constexpr Effect kEffects[] = {{1, 1, 16}, {1, 4, 30}, {2, 6, 20},  {2, 5, 16},
                                   {3, 7, 10}, {3, 1, 4},  {4, 4, 103}, {4, 6, 6}};
    constexpr double kRankGrowth[] = {0, 1, 1.5, 2.2, 3, 4};
    Value list = Value::list();
    int rank = item["Rank"].toInt(), role = item["RoleId"].toInt();
    for (auto [sort, eff, base] : kEffects) {
        if (sort != item["EquipSortId"].toInt()) continue;
        if (eff == 1 && role % 2 == 0) eff = 2; // mages and alchemists have magic attack
        double worth = base * kRankGrowth[rank], now = worth * (1 + 0.1 * item["StrengthenLv"].toInt());
        for (const char* gem : kGemSlots)
            if (item[gem]["EffId"].toInt() == eff) now += item[gem]["EffNum"].toInt();
        list.push(Value::record({{"EffId", eff},
                                 {"EffName", nameOf(eff)},
                                 {"EffNum", int(now)},
                                 {"WashNum", item["Wash"][list.size()].toInt()},
                                 {"MaxWashNum", int(worth / 2)}}));
    }
    return list;
}

/// Whether each piece is stored separately, with values of its own. All other goods are stacked by kind.
bool isSingle(const Value& kind)
{
    int sort = kind["GoodsSortId"].toInt();
    return sort == GoodsSort::Equip || sort == GoodsSort::Jewel;
}

int newBagId(Peer& peer)
{
    peer.player.set("LastBagId", std::max(700, peer.player["LastBagId"].toInt()) + 1);
    return peer.player["LastBagId"].toInt();
}

void tellCount(Peer& peer, const Value& stack)
{
    peer.push(10402, Value::list({Value::record({{"UserBagId", stack["UserBagId"]}, {"Num", stack["Num"]}})}));
}

void store(Peer& peer, int id, int count, const Value& kind, Told told)
{
    Value bag = peer.player["Bag"], stack = isSingle(kind) ? Value() : find(bag, "GoodsId", id);
    if (stack.isRecord()) {
        stack.set("Num", stack["Num"].toInt() + count);
        if (told == Told::Yes) tellCount(peer, stack);
        return;
    }
    for (int i = 0; i < (isSingle(kind) ? count : 1); ++i)
        bag.push(Value::record({{"UserBagId", newBagId(peer)}, {"GoodsId", id}, {"Num", isSingle(kind) ? 1 : count}}));
}

/// Puts equipment on if it is better than what the hero wears; it keeps the strengthening. False otherwise.
bool wear(Peer& peer, int id, const Value& kind)
{
    Value worn = find(heroOfClass(peer, kind["RoleId"].toInt())["Equips"], "EquipSortId", kind["EquipSortId"]);
    if (worn.isAbsent() || worn["GoodsId"].toInt() >= id) return false;
    worn.set("GoodsId", id);
    return true;
}

void learn(Peer& peer, const Value& kind)
{
    Value skills = heroOfClass(peer, kind["RoleId"].toInt())["Skills"];
    if (skills.isList() && find(skills, "SkillId", kind["SkillId"]).isAbsent())
        skills.push(Value::record({{"SkillId", kind["SkillId"]}, {"Lv", 1}, {"IsUp", false}}));
}

/// Adds a hero, in the line-up if there is room. False if the player has him already.
bool join(Peer& peer, int role)
{
    if (heroOfClass(peer, role).isRecord()) return false;
    int place = 0;
    for (const Value& hero : peer.player["RoleList"]) place = std::max(place, hero["Position"].toInt());
    Value hero = addHero(peer, role, captain(peer)["Lv"].toInt());
    hero.set("Position", place < 3 ? place + 1 : 0);
    return true;
}

/// Adds goods of one kind. True if this has changed heroes.
bool receive(Peer& peer, int id, int count, const Value& kind, Told told)
{
    std::string purse = kind["Purse"].text();
    if (purse == "Exp") return gainExp(peer, count), false;
    if (!purse.empty()) return earn(peer, purse.c_str(), count), false;
    if (kind.has("Outfit") || kind.has("Pet")) {
        constexpr int kWorth = 100; // in crystals, if the player has it already
        bool isNew = kind.has("Pet") ? addPet(peer, kind["Pet"].toInt()) : addOutfit(peer, kind["Outfit"].toInt());
        if (!isNew) gain(peer, peer.goods(Purse::Crystals, kWorth), told);
        return false;
    }
    if (kind.has("Hero")) return join(peer, kind["Hero"].toInt());
    if (kind.has("SkillId")) return learn(peer, kind), true;
    if (kind.has("EquipSortId") && wear(peer, id, kind)) return true;
    return store(peer, id, count, kind, told), false;
}

} // namespace

Value Peer::goods(int id, int count)
{
    Value record = kindOf(*this, id);
    if (!record.isRecord()) record = Value::record();
    int sort = record["GoodsSortId"].toInt();
    record.set("Info", std::string(nameOfSort(sort)) + "<br />" + record["Info"].text());
    record.set("GoodsId", id);
    record.set("SortId", sort);
    record.set("Num", count);
    return record;
}

Value goodsOf(Peer& peer, const Value& list)
{
    Value shown = Value::list();
    for (const Value& row : list) shown.push(peer.goods(row["goods"].toInt(), row["Num"].toInt()));
    return shown;
}

Value onSale(Peer& peer, const Value& article)
{
    int count = std::max(1, article["Num"].toInt());
    Value record = peer.goods(article["goods"].toInt());
    record.merge(article);
    record.set("Num", count);
    if (count > 1) record.set("Name", record["Name"].text() + "×" + std::to_string(count));
    return record;
}

void gain(Peer& peer, const Value& goods, Told told)
{
    Value list = goods.isList() ? goods : Value::list({goods}), shown = Value::list();
    bool heroes = false;
    for (const Value& gained : list) {
        int id = gained[gained.has("goods") ? "goods" : "GoodsId"].toInt(), count = std::max(1, gained["Num"].toInt());
        Value kind = kindOf(peer, id);
        if (!kind.has("Hero")) shown.push(peer.goods(id, count)); // the client shows new heroes by itself
        heroes |= receive(peer, id, count, kind, told);
    }
    if (told == Told::Yes && !shown.empty()) peer.push(20002, shown);
    if (told != Told::ByReport && !shown.empty())
        peer.memory["Wins"].push(Value::record({{"At", Clock::now()}, {"Goods", shown}}));
    if (heroes) refresh(peer);
}

// What the player gained just before the connection broke may be lost, so it is sent again after the reconnect.
static const AfterAnswer since{[](Peer& peer) {
    constexpr double kUnderWay = 2000; // ms; a later request shows that the connection was still there
    Value wins = Value::list();
    for (const Value& win : peer.memory["Wins"])
        if (Clock::now() - win["At"].toReal() < kUnderWay) wins.push(win);
    peer.memory.set("Wins", wins);
}};
static const OnReturn again{[](Peer& peer) {
    Value goods = Value::list();
    for (const Value& win : peer.memory["Wins"])
        for (const Value& won : win["Goods"]) goods.push(won);
    if (!goods.empty()) peer.push(20002, heaps(goods));
}};

Value withPay(Peer& peer, const Value& goods, int gold, int exp)
{
    Value all = goods.copy();
    if (gold > 0) all.push(peer.goods(Purse::Gold, gold));
    if (exp > 0) all.push(peer.goods(Purse::Exp, exp));
    return all;
}

Value heaps(const Value& goods)
{
    Value heaps = Value::list();
    for (const Value& item : goods)
        if (Value heap = find(heaps, "GoodsId", item["GoodsId"]); heap.isRecord())
            heap.set("Num", heap["Num"].toInt() + item["Num"].toInt());
        else
            heaps.push(item.copy());
    return heaps;
}

int goodsWithPic(Peer& peer, const std::string& pic)
{
    Value kinds = peer.data("goods");
    for (auto& id : kinds.keys())
        if (kinds[id]["Pic"].text() == pic) return Value(id).toInt();
    if (!pic.starts_with("gem_") && !pic.starts_with("equip")) return 0;
    for (int id = pic[0] == 'g' ? kGems : kEquipment; id < kOutfits; ++id)
        if (kindOf(peer, id)["Pic"].text() == pic) return id;
    return 0;
}

Value dropsOf(Peer& peer, const std::string& table)
{
    Value list = Value::list();
    for (const std::string& entry : split(table, "|")) {
        std::vector<std::string> fields = split(entry, ",");
        int id = fields.size() > 1 ? goodsWithPic(peer, fields[1]) : 0;
        if (id) list.push(peer.goods(id, fields.size() > 2 ? std::max(1, Value(fields[2]).toInt()) : 1));
    }
    return list;
}

int owned(Peer& peer, int goodsId)
{
    int count = 0;
    for (const Value& stack : peer.player["Bag"])
        if (stack["GoodsId"].toInt() == goodsId) count += stack["Num"].toInt();
    return count;
}

bool take(Peer& peer, int goodsId, int count)
{
    if (count < 0 || owned(peer, goodsId) < count) return false;
    while (count > 0) {
        Value stack = find(peer.player["Bag"], "GoodsId", goodsId);
        int part = std::min(count, stack["Num"].toInt());
        takeFrom(peer, stack, part);
        count -= part;
    }
    return true;
}

Value stack(Peer& peer, int userBagId) { return find(peer.player["Bag"], "UserBagId", userBagId); }

bool takeFrom(Peer& peer, const Value& stack, int count)
{
    int left = stack["Num"].toInt() - count;
    if (!stack.isRecord() || count < 1 || left < 0) return false;
    stack.set("Num", left);
    if (Value bag = peer.player["Bag"]; !left) bag.removeAt(bag.indexOf(stack));
    tellCount(peer, stack);
    return true;
}

Value shown(Peer& peer, const Value& stack)
{
    Value record = peer.goods(stack["GoodsId"].toInt());
    record.merge(stack);
    for (const char* gem : kGemSlots)
        if (stack[gem].isRecord()) record.set(gem, shown(peer, stack[gem]));
    if (record.has("EquipSortId")) record.set("EffList", effects(record));
    return record;
}
