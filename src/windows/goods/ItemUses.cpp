/*
 * Decides from an item's sorts and id what using it does, and supplies the message and the effect
 * that go with a use. useOf() searches a table from top to bottom, tipOf() picks a text by
 * `ItemSortId`, and applyPotion() finds its effect in a table by `BuffId`. No state is kept here
 * between calls; applyPotion() changes the heroes of the team directly.
 */
#include "windows/goods/ItemUses.h"

#include "data/Format.h"
#include "data/GoodsSort.h"
#include "data/Inter.h"
#include "data/Team.h"

#include <climits>
#include <fmt/format.h>

/// The first matching row counts; 0 matches every sort.
struct UseRow {
    int itemSort = 0, goodsSort = 0, firstId = 0, lastId = INT_MAX;
    ItemUse use = ItemUse::Team;
};
// A row without `.use` means Team. The order matters where rows overlap: an item with id 350 and
// `ItemSortId` 5 that no earlier row takes is a VipCard, because the id range stands above the row
// for 5.
constexpr UseRow kUses[] = {
    {.itemSort = ItemSort::LightStone, .use = ItemUse::LightStones},
    {.goodsSort = kGemSort, .use = ItemUse::Inlay},
    {.goodsSort = GoodsSort::Jewel, .use = ItemUse::Inlay}, // their sort outside the bag
    {.itemSort = 6},
    {.itemSort = ItemSort::SkillPoints, .firstId = 287, .lastId = 287},
    {.firstId = 347, .lastId = 359, .use = ItemUse::VipCard},
    {.itemSort = 5},
    {.itemSort = ItemSort::HuntTicket, .use = ItemUse::Hunt},
    {.itemSort = ItemSort::Stamina},
    {.itemSort = 8},
    {.itemSort = 10},
    {.itemSort = ItemSort::Exp},
    {.itemSort = ItemSort::Gold},
    {.itemSort = ItemSort::Levels},
    {.itemSort = ItemSort::DungeonTicket},
};

ItemUse useOf(const Value& item)
{
    auto fits = [](int wanted, const Value& has) { return !wanted || wanted == has.toInt(); };
    int id = item["GoodsId"].toInt();
    for (const UseRow& row : kUses)
        if (fits(row.itemSort, item["ItemSortId"]) && fits(row.goodsSort, item["GoodsSortId"]) && id >= row.firstId &&
            id <= row.lastId)
            return row.use;
    // An item that no row matches needs a hero to be chosen.
    return ItemUse::Hero;
}

int vipOfCard(const Value& item)
{
    std::string pic = item["Pic"].toText();
    size_t at = pic.find("vip");
    // `at + 3` skips the letters "vip", so a name containing "vip5" gives 5. A name without them
    // gives 0.
    return at == pic.npos ? 0 : leadingInt(std::string_view(pic).substr(at + 3));
}

std::string tipOf(const Value& item)
{
    // In bytes: a Chinese character takes three in UTF-8. A length that isn't a multiple of three
    // could cut one in half.
    constexpr size_t kTwoCharacters = 6;
    int sort = item["ItemSortId"].toInt(), amount = item["BuffNum"].toInt();
    if (sort == ItemSort::Stamina) return strReplace(Inter::Bag_UseFatigue, amount);
    if (sort == ItemSort::Exp) return strReplace(Inter::Bag_UseExp, amount);
    if (sort == ItemSort::Gold) return strReplace(Inter::Bag_UseGold, amount);
    if (sort == ItemSort::Levels) return Inter::Bag_UseLv;
    if (sort == ItemSort::DungeonTicket)
        return strReplace(Inter::Bag_UseRaid, item["Name"].toText().substr(0, kTwoCharacters));
    return {};
}

/// The value that a potion raises, indexed by `BuffId`.
struct Buff {
    const char* name;
    void (*add)(RoleObj& hero, int amount);
};
// The position is the `BuffId`, so rows must not be reordered. The empty row fills index 0, as ids
// start at 1. HP and MP go through their setters; the others add to a buff field.
constexpr Buff kBuffs[] = {
    {},
    {"物理攻击", [](RoleObj& hero, int amount) { hero.BuffAtk += amount; }},
    {"魔法攻击", [](RoleObj& hero, int amount) { hero.BuffMAtk += amount; }},
    {"魔力", [](RoleObj& hero, int amount) { hero.setNowMp(hero.NowMp() + double(amount)); }},
    {"生命", [](RoleObj& hero, int amount) { hero.setNowHp(hero.NowHp() + double(amount)); }},
    {"魔法防御", [](RoleObj& hero, int amount) { hero.BuffMDef += amount; }},
    {"物理防御", [](RoleObj& hero, int amount) { hero.BuffDef += amount; }},
    {"暴击", [](RoleObj& hero, int amount) { hero.BuffCrit += amount; }},
};

std::string applyPotion(const Value& buff)
{
    int id = buff["BuffId"].toInt(), amount = buff["BuffNum"].toInt(), role = buff["RoleId"].toInt();
    // Keeps the index inside the table and away from row 0, whose `add` is null.
    if (id <= 0 || id >= int(std::size(kBuffs))) return {};
    for (RoleObj* hero : team())
        if (!role || role == hero->RoleId) kBuffs[id].add(*hero, amount);
    // `BuffId` 4 with `BuffNum` 50 gives "生命+50".
    return fmt::format("{}+{}", kBuffs[id].name, amount);
}
