// Goods: their kinds, the stacks in the bag, and gaining them.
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
    // Few entries, so a plain search will do; an unknown sort gets the same name as
    // `GoodsSort::Item`.
    for (auto [id, name] : kSorts)
        if (id == sort) return name;
    return "道具";
}

/// 500 + effect id * 10 + rank, from 1 to 10
Value gem(int id)
{
    // The tables in this function are indexed by effect or rank, which both begin at 1, so entry 0
    // is only a filler.
    constexpr const char* kPics[] = {"", "atk", "matk", "mp", "hp", "mdef", "def", "crit"};
    constexpr const char* kPrefixes[] = {"",     "",     "中级", "高级", "极品", "神品",
                                         "灵品", "仙品", "圣品", "天品", "至尊"};
    constexpr int kBase[] = {0, 12, 12, 30, 120, 10, 10, 6};
    constexpr double kGrowth[] = {0, 1, 1.7, 2.7, 4, 6, 8, 10.5, 13.5, 17, 21};
    constexpr int kHighest = 10, kPictures = 5;
    // For 523, effect 2 and rank 3. Subtracting 1 first keeps rank 10 with its effect: 520 is
    // effect 1, rank 10.
    int eff = (id - kGems - 1) / 10, rank = (id - kGems - 1) % 10 + 1;
    // 501 to 510 would be effect 0, so the first gem is 511.
    if (id <= kGems || eff < 1 || eff > 7) return {};
    // Fractions are cut off: effect 1 at rank 3 is 12 * 2.7 = 32.4, so 32.
    auto worth = [&](int rank) { return int(kBase[eff] * kGrowth[rank]); };
    // Ranks above 5 share the picture of rank 5. The highest rank has no next value, as that would
    // read past the end of `kGrowth`. "MaxExp" of one rank equals "Exp" of the next: rank 3 has 40
    // and 80, rank 4 begins with 80.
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
Value equipment(GameServer& server, int id)
{
    // Both by rank: the level a hero needs to wear the piece, and the piece's "MaxLv".
    constexpr int kLevels[] = {0, 1, 4, 15, 30, 45}, kMost[] = {0, 8, 18, 30, 45, 60};
    constexpr int kPlaces[] = {0, 1, 2, 4, 3}; // rings lie in the fourth slot, necklaces in the third
    // 1234 is class 2, sort 3, rank 4.
    int role = (id - kEquipment) / 100, sort = id / 10 % 10, rank = id % 10;
    // `wearFromBag` passes the id of whatever lies in the bag and relies on an absent result for
    // all that is no equipment.
    if (role < 1 || role > 5 || sort < 1 || sort > 4 || rank < 1 || rank > kRanks) return {};
    // The text for a sort is either a list with one entry for each rank or a single text for all
    // ranks.
    Value names = server.data("equipment"), info = names["info"][sort - 1];
    // The next better piece is simply the next id, so "AutoEquipId" is `id + 1`, or 0 at the
    // highest rank.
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

Value outfit(GameServer& server, int id)
{
    // The id without its offset is the row: 2007 shows row 7.
    Value row = server.row("SELECT * FROM equipfashion WHERE Id = :id", {{"id", id - kOutfits}});
    if (row.isAbsent()) return {};
    return Value::record({{"GoodsSortId", GoodsSort::Item},
                          {"Name", row["Name"]},
                          {"Pic", row["Pic"]},
                          {"Info", row["Info"]},
                          {"IsSp", true},
                          {"Outfit", row["Id"]}});
}

Value pet(GameServer& server, int id)
{
    Value kind = find(server.data("pets"), "PetSortId", id - kPets);
    if (kind.isAbsent()) return {};
    return Value::record({{"GoodsSortId", GoodsSort::Item},
                          {"Name", kind["Name"]},
                          {"Pic", "item_egg"},
                          {"Info", kind["SkillInfo"]},
                          {"IsSp", true},
                          {"Pet", kind["PetSortId"]}});
}

Value newHero(GameServer& server, int id)
{
    int role = id - kHeroes;
    // The list begins at 0 and the heroes at 4001, hence the subtraction.
    Value kind = server.data("heroes")[role - 1];
    if (kind.isAbsent()) return {};
    return Value::record({{"GoodsSortId", GoodsSort::Item},
                          {"Name", kind["Name"]},
                          {"Pic", "roletouxiang" + std::to_string(role)},
                          {"IsSp", true},
                          {"Hero", role}});
}

Value skill(GameServer& server, int id)
{
    Value row = server.row("SELECT * FROM skill WHERE Id = :id", {{"id", id - kSkills}});
    if (row.isAbsent()) return {};
    return Value::record({{"GoodsSortId", GoodsSort::Skill},
                          {"Name", row["Name"]},
                          {"Pic", row["Pic"]},
                          {"Info", row["Info"]},
                          {"IsSp", true},
                          {"RoleId", row["RoleId"]},
                          {"SkillId", row["Id"]}});
}

// Finds the record that describes a kind of goods. The data comes first and so can override a
// computed id; an id that fits nowhere gives an absent value.
Value kindOf(GameServer& server, int id)
{
    // A copy, because `GameServer::goods` writes its own values into the result.
    if (Value kind = server.data("goods")[std::to_string(id)]; kind.isRecord()) return kind.copy();
    // Tested from the highest range down, since 4002 is also above the start of every lower range
    // but the skills'. Each start itself falls to the range below it, where it is refused or not
    // found.
    return id > kSkills      ? skill(server, id)
           : id > kHeroes    ? newHero(server, id)
           : id > kPets      ? pet(server, id)
           : id > kOutfits   ? outfit(server, id)
           : id > kEquipment ? equipment(server, id)
                             : gem(id);
}

/// The two stats that a piece of equipment raises. Each level of strengthening adds a tenth, gems add their own value.
/// What recasting has added is listed separately.
Value effects(const Value& item)
{
    struct Effect {
        int sort, eff, base;
    };
    // Sort of equipment, effect and base value; each sort has two rows, which become the two
    // entries of the result.
    constexpr Effect kEffects[] = {{1, 1, 16}, {1, 4, 30}, {2, 6, 20},  {2, 5, 16},
                                   {3, 7, 10}, {3, 1, 4},  {4, 4, 103}, {4, 6, 6}};
    constexpr int kTenths[] = {0, 10, 15, 22, 30, 40}; // by rank. No fractions, so that a gem adds exactly its value
    Value list = Value::list();
    int rank = item["Rank"].toInt(), role = item["RoleId"].toInt();
    for (auto [sort, eff, base] : kEffects) {
        if (sort != item["EquipSortId"].toInt()) continue;
        // Changes only the loop's own copy of the row, not the table.
        if (eff == 1 && role % 2 == 0) eff = 2; // mages and alchemists have magic attack
        // `worth` is ten times the plain value, and the level adds tenths, hence the division by
        // 100. Base 16 at rank 2 is 16 * 15 = 240: 24 without strengthening, and 240 * 13 / 100 =
        // 31 at level 3.
        int worth = base * kTenths[rank], now = worth * (10 + item["StrengthenLv"].toInt()) / 100;
        for (const char* gem : kGemSlots)
            if (item[gem]["EffId"].toInt() == eff) now += item[gem]["EffNum"].toInt();
        // The size of the list is the position of the entry being added, so the first effect takes
        // the first value of "Wash" and the second the next. Recasting may add up to half of the
        // unstrengthened value: 240 / 20 = 12 where that is 24.
        list.push(Value::record({{"EffId", eff},
                                 {"EffName", nameOf(eff)},
                                 {"EffNum", now},
                                 {"WashNum", item["Wash"][list.size()].toInt()},
                                 {"MaxWashNum", worth / 20}}));
    }
    return list;
}

/// Whether each piece is stored separately, with values of its own. All other goods are stacked by kind.
bool isSingle(const Value& kind)
{
    int sort = kind["GoodsSortId"].toInt();
    return sort == GoodsSort::Equip || sort == GoodsSort::Jewel;
}

// The last id is kept with the player, so an id is not given again after its stack is gone. The
// first one is 701.
int newBagId(GameServer& server)
{
    server.player.set("LastBagId", std::max(700, server.player["LastBagId"].toInt()) + 1);
    return server.player["LastBagId"].toInt();
}

// Also used for a stack that has just been used up, with 0 as its number.
void tellCount(GameServer& server, const Value& stack)
{
    server.push(10402, Value::list({Value::record({{"UserBagId", stack["UserBagId"]}, {"Num", stack["Num"]}})}));
}

// Adds to the stack of the same kind if there is one. Only this case is told here; for new stacks
// the client depends on the list that `gain` sends.
void store(GameServer& server, int id, int count, const Value& kind, Told told)
{
    Value bag = server.player["Bag"], stack = isSingle(kind) ? Value() : find(bag, "GoodsId", id);
    if (stack.isRecord()) {
        stack.set("Num", stack["Num"].toInt() + count);
        if (told == Told::Yes) tellCount(server, stack);
        return;
    }
    // Three gems become three records with a number of 1, but three of a stacked kind become one
    // record with 3.
    for (int i = 0; i < (isSingle(kind) ? count : 1); ++i)
        bag.push(
            Value::record({{"UserBagId", newBagId(server)}, {"GoodsId", id}, {"Num", isSingle(kind) ? 1 : count}}));
}

/// Replaces what the hero wears if the new piece is better and he has the level for it; the strengthening is kept.
/// False otherwise.
bool wear(GameServer& server, int id, const Value& kind)
{
    const Value hero = heroOfClass(server, kind["RoleId"].toInt());
    Value worn = find(hero["Equips"], "EquipSortId", kind["EquipSortId"]);
    // The ids of one class and sort differ only in the last digit, the rank, so the greater id is
    // the better piece.
    if (worn.isAbsent() || worn["GoodsId"].toInt() >= id || hero["Lv"].toInt() < kind["EquipLv"].toInt()) return false;
    // Only the kind is exchanged in the hero's own record, so everything else stored with the
    // piece stays. The old piece does not go back to the bag.
    worn.set("GoodsId", id);
    return true;
}

void learn(GameServer& server, const Value& kind)
{
    Value skills = heroOfClass(server, kind["RoleId"].toInt())["Skills"];
    // A skill he has already keeps its level. Without such a hero there is no list, and nothing
    // happens.
    if (skills.isList() && find(skills, "SkillId", kind["SkillId"]).isAbsent())
        skills.push(Value::record({{"SkillId", kind["SkillId"]}, {"Lv", 1}, {"IsUp", false}}));
}

/// Adds a hero, in the line-up if there is room. False if the player has him already.
bool join(GameServer& server, int role)
{
    if (heroOfClass(server, role).isRecord()) return false;
    int place = 0;
    // The highest place taken so far, which has to be known before the new hero is added.
    for (const Value& hero : server.player["RoleList"]) place = std::max(place, hero["Position"].toInt());
    Value hero = addHero(server, role, captain(server)["Lv"].toInt());
    // After places 1 and 2 he gets 3; once 3 is taken he gets 0 and stays out of the line-up.
    hero.set("Position", place < 3 ? place + 1 : 0);
    return true;
}

/// Adds goods of one kind. True if this has changed heroes.
bool receive(GameServer& server, int id, int count, const Value& kind, Told told)
{
    std::string purse = kind["Purse"].text();
    // Experience is also marked by a purse, so it must be caught before the line for ordinary
    // purses.
    if (purse == "Exp") return gainExp(server, count), false;
    if (!purse.empty()) return earn(server, purse.c_str(), count), false;
    if (kind.has("Pet")) return addPet(server, kind["Pet"].toInt()), false;
    if (kind.has("Outfit")) return addOutfit(server, kind["Outfit"].toInt()), false;
    if (kind.has("Hero")) return join(server, kind["Hero"].toInt());
    if (kind.has("SkillId")) return learn(server, kind), true;
    // A piece that is not put on at once goes to the bag like other goods.
    if (kind.has("EquipSortId") && wear(server, id, kind)) return true;
    return store(server, id, count, kind, told), false;
}

} // namespace

Value GameServer::goods(int id, int count)
{
    Value record = kindOf(*this, id);
    // An unknown id still gives a record with its id and number, so callers need not check for an
    // absent one.
    if (!record.isRecord()) record = Value::record();
    int sort = record["GoodsSortId"].toInt();
    record.set("Info", std::string(nameOfSort(sort)) + "<br />" + record["Info"].text());
    record.set("GoodsId", id);
    record.set("SortId", sort);
    record.set("Num", count);
    return record;
}

Value goodsOf(GameServer& server, const Value& list)
{
    Value shown = Value::list();
    for (const Value& row : list) shown.push(server.goods(row["goods"].toInt(), row["Num"].toInt()));
    return shown;
}

Value onSale(GameServer& server, const Value& article)
{
    int count = std::max(1, article["Num"].toInt());
    Value record = server.goods(article["goods"].toInt());
    // The article's own values replace those of the kind; its number is set again below because it
    // may be missing or 0.
    record.merge(article);
    record.set("Num", count);
    if (count > 1) record.set("Name", record["Name"].text() + "×" + std::to_string(count));
    return record;
}

// Lists of promised goods name the kind as "goods", finished records as "GoodsId".
static int idOf(const Value& goods) { return goods[goods.has("goods") ? "goods" : "GoodsId"].toInt(); }

// What is really handed out for a promise: a pet or outfit the player already owns for good
// becomes 100 crystals.
Value newOrWorth(GameServer& server, const Value& goods)
{
    constexpr int kWorth = 100;
    Value gained = server.goods(idOf(goods), std::max(1, goods["Num"].toInt()));
    Value own = gained.has("Pet") ? find(featureState(server, "Pets"), "PetSortId", gained["Pet"])
                                  : find(featureState(server, "Outfits"), "EquipFashionId", gained["Outfit"]);
    bool isOwned = own.isRecord() && !own.has("EndTimer") && !own.has("Minutes"); // those are only lent
    return isOwned ? server.goods(GoodsId::Crystals, kWorth) : gained;
}

// Hands out one record or a list of them. Each is first turned into what the player really gets,
// then stored where its kind belongs; the message, the note for a reconnect and the refresh follow
// once for all.
void gain(GameServer& server, const Value& goods, Told told)
{
    Value list = goods.isRecord() ? Value::list({goods}) : goods, shown = Value::list(), instead = Value::list();
    bool heroes = false;
    for (const Value& promised : list) {
        Value gained = newOrWorth(server, promised);
        if (!gained.has("Hero")) shown.push(gained); // the client shows new heroes by itself
        // A different id means that something was replaced. The player is told of that even when
        // the rest is silent, as he would otherwise miss what was promised.
        if (idOf(gained) != idOf(promised)) instead.push(gained);
        // `|=` does not skip its right side, so every item is received even after a hero has
        // changed.
        heroes |= receive(server, idOf(gained), gained["Num"].toInt(), gained, told);
    }
    if (Value news = told == Told::Yes ? shown : instead; !news.empty()) server.push(20002, news);
    if (told != Told::ByReport && !shown.empty())
        server.memory["Wins"].push(Value::record({{"At", Clock::now()}, {"Goods", shown}}));
    if (heroes) refresh(server);
}

// What the player gained just before the connection broke may be lost, so it is sent again after the reconnect.
static const AfterAnswer since{[](GameServer& server) {
    constexpr double kUnderWay = 2000; // ms; a later request shows that the connection was still there
    // Built anew from the entries that are recent enough; older ones are taken to have arrived.
    Value wins = Value::list();
    for (const Value& win : server.memory["Wins"])
        if (Clock::now() - win["At"].toReal() < kUnderWay) wins.push(win);
    server.memory.set("Wins", wins);
}};
// Only shows the goods again. They were stored when they were gained, so nothing is received
// twice.
static const OnReturn again{[](GameServer& server) {
    Value goods = Value::list();
    for (const Value& win : server.memory["Wins"])
        for (const Value& won : win["Goods"]) goods.push(won);
    if (!goods.empty()) server.push(20002, mergeByKind(goods));
}};

void wearFromBag(GameServer& server)
{
    // `takeFrom` removes used stacks from the bag itself, which would disturb a loop over it. The
    // copied list still holds the same stacks, so they are found there.
    const Value bag = server.player["Bag"].copy();
    for (const Value& stack : bag)
        if (Value kind = equipment(server, stack["GoodsId"].toInt());
            kind.isRecord() && wear(server, stack["GoodsId"].toInt(), kind))
            takeFrom(server, stack);
}

Value withPay(GameServer& server, const Value& goods, int gold, int exp)
{
    // A copy, so that the caller's list does not grow; anything that is no list counts as empty.
    Value all = goods.isList() ? goods.copy() : Value::list();
    if (gold > 0) all.push(server.goods(GoodsId::Gold, gold));
    if (exp > 0) all.push(server.goods(GoodsId::Exp, exp));
    return all;
}

Value mergeByKind(const Value& goods)
{
    Value merged = Value::list();
    for (const Value& item : goods)
        if (Value heap = find(merged, "GoodsId", item["GoodsId"]); heap.isRecord())
            heap.set("Num", heap["Num"].toInt() + item["Num"].toInt());
        else
            merged.push(item.copy());
    return merged;
}

// Goes from a picture's name back to an id; 0 means none was found. The goods in the data are
// searched first, then the computed gems and equipment.
int goodsWithPic(GameServer& server, const std::string& pic)
{
    Value kinds = server.data("goods");
    for (auto& id : kinds.keys())
        if (kinds[id]["Pic"].text() == pic) return Value(id).toInt();
    if (!pic.starts_with("gem_") && !pic.starts_with("equip")) return 0;
    // Tries each id in ascending order. As the highest gems share a picture, "gem_atk_5" gives
    // 515, the lowest rank that has it.
    for (int id = pic[0] == 'g' ? kGems : kEquipment; id < kOutfits; ++id)
        if (kindOf(server, id)["Pic"].text() == pic) return id;
    return 0;
}

// Entries are separated by "|" and their fields by ",". The second field is the picture and the
// third the number, at least 1 and also 1 if it is missing. Entries without a known picture are
// left out.
Value dropsOf(GameServer& server, const std::string& table)
{
    Value list = Value::list();
    for (const std::string& entry : split(table, "|")) {
        std::vector<std::string> fields = split(entry, ",");
        int id = fields.size() > 1 ? goodsWithPic(server, fields[1]) : 0;
        if (id) list.push(server.goods(id, fields.size() > 2 ? std::max(1, Value(fields[2]).toInt()) : 1));
    }
    return list;
}

// Adds up all stacks, since gems and equipment lie in the bag one by one.
int owned(GameServer& server, int goodsId)
{
    int count = 0;
    for (const Value& stack : server.player["Bag"])
        if (stack["GoodsId"].toInt() == goodsId) count += stack["Num"].toInt();
    return count;
}

bool take(GameServer& server, int goodsId, int count)
{
    // Checked before anything is taken, so a failure leaves the bag as it was. Taking 0 succeeds.
    if (count < 0 || owned(server, goodsId) < count) return false;
    while (count > 0) {
        // Searched anew each round, because `takeFrom` removes a stack that is used up. Three
        // single gems need three rounds.
        Value stack = find(server.player["Bag"], "GoodsId", goodsId);
        int part = std::min(count, stack["Num"].toInt());
        takeFrom(server, stack, part);
        count -= part;
    }
    return true;
}

Value stack(GameServer& server, int userBagId) { return find(server.player["Bag"], "UserBagId", userBagId); }

bool takeFrom(GameServer& server, const Value& stack, int count)
{
    int left = stack["Num"].toInt() - count;
    // Also refuses the absent value that `stack` returns for an unknown id, so callers can pass
    // its result on directly.
    if (!stack.isRecord() || count < 1 || left < 0) return false;
    stack.set("Num", left);
    if (Value bag = server.player["Bag"]; !left) bag.removeAt(bag.indexOf(stack));
    // Sent after the removal as well: the number is then 0, which tells the client that the stack
    // is gone.
    tellCount(server, stack);
    return true;
}

// The record for the client: the kind's values with those of this stack over them.
Value shown(GameServer& server, const Value& stack)
{
    Value record = server.goods(stack["GoodsId"].toInt());
    record.merge(stack);
    // The stored gems are completed the same way first, since `effects` below reads their "EffId"
    // and "EffNum".
    for (const char* gem : kGemSlots)
        if (stack[gem].isRecord()) record.set(gem, shown(server, stack[gem]));
    if (record.has("EquipSortId")) record.set("EffList", effects(record));
    return record;
}
