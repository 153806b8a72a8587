// The bag: listing, selling and using goods.
#include "server/State.h"

namespace
{

// kMagic is the BuffId of items that restore MP; use() treats any other BuffId as HP.
constexpr int kGemTab = 17, kMagic = 3;

/// The heroes below the highest level.
Value growing(GameServer& server)
{
    Value heroes = Value::list();
    // MaxExp is 0 at the highest level. The list holds the player's own heroes, so riseAll()
    // changes them through it.
    for (const Value& hero : server.player["RoleList"])
        if (hero["MaxExp"].toInt()) heroes.push(hero);
    return heroes;
}

void riseAll(GameServer& server, const Value&)
{
    // Gathered once, before the levels change: a hero who reaches the top now might be missing
    // from a second call, and his rise would go unreported.
    const Value heroes = growing(server);
    for (const Value& hero : heroes) hero.set("Lv", hero["Lv"].toInt() + 1);
    refresh(server); // once for all heroes: the client celebrates each rise of the team's power
    for (const Value& hero : heroes) server.push(20007, hero["RoleId"]);
}

constexpr int kTicketsADay = 3;

/// How many attempts tickets have already added today in the item's dungeon.
int openedToday(GameServer& server, const Value& item)
{
    // One counter for each chapter: chapter 5 is counted under "More 5", which reads as 0 before
    // the day's first ticket.
    return today(server)["More " + item["Chapter"].toText()].toInt();
}

void openDungeon(GameServer& server, const Value& item)
{
    today(server).set("More " + item["Chapter"].toText(), openedToday(server, item) + 1);
}

/// What an item of a sort does when it is used. Items of other sorts restore HP or MP.
struct Use {
    int itemSort;
    void (*act)(GameServer& server, const Value& item);
};
// Lambdas without captures turn into plain function pointers, so the table can be constexpr; one
// with a capture wouldn't compile here.
constexpr Use kUses[] = {
    {ItemSort::SkillPoints,
     [](GameServer& server, const Value& item) { earn(server, "NowSp", item["BuffNum"].toInt()); }},
    {ItemSort::Stamina, [](GameServer& server, const Value& item) { earn(server, "NowPH", item["BuffNum"].toInt()); }},
    {ItemSort::Exp, [](GameServer& server, const Value& item) { gainExp(server, item["BuffNum"].toInt(), true); }},
    {ItemSort::Gold, [](GameServer& server, const Value& item) { earn(server, "GameMoney", item["BuffNum"].toInt()); }},
    {ItemSort::Levels, riseAll},
    {ItemSort::DungeonTicket, openDungeon},
    {ItemSort::VipCard, [](GameServer& server, const Value& item) { gainVip(server, 0, item["Vip"].toInt()); }},
};

/// Lists one tab of the bag. Equipment is among the items; gems are sent with the tab's number as their sort.
void list(GameServer& server, const Request& request)
{
    int sort = request.number(0);
    Value goods = Value::list();
    for (const Value& stack : server.player["Bag"]) {
        Value record = shown(server, stack);
        // Equipment goes to the tab of items and jewels to tab 17. The sort in the record is
        // changed only for jewels; equipment keeps its own.
        int own = record["GoodsSortId"].toInt(), tab = own == GoodsSort::Equip   ? int(GoodsSort::Item)
                                                       : own == GoodsSort::Jewel ? kGemTab
                                                                                 : own;
        if (tab != sort) continue;
        if (tab == kGemTab) record.set("GoodsSortId", kGemTab);
        if (!record.has("Rank")) record.set("Rank", 1); // cells without a rank can't be selected
        goods.push(record);
    }
    server.push(10400, goods);
}

// Asked by sell() when the bag has no such stack, to answer Worn rather than Gone.
bool isWorn(GameServer& server, int userBagId)
{
    for (const Value& hero : server.player["RoleList"])
        if (find(hero["Equips"], "UserBagId", userBagId).isRecord()) return true;
    return false;
}

void sell(GameServer& server, const Request& request)
{
    enum { Sold = 0, Gone = -1, NotForSale = -2, WrongCount = -3, Worn = -4 };
    Value sold = stack(server, request.number(0));
    // The price is read before takeFrom(), after which the stack may no longer be there to ask.
    int count = request.number(1), price = shown(server, sold)["SellPrice"].toInt();
    // The tests run in order and takeFrom() is the last of them, so goods leave the bag only if
    // they exist and have a price. The gold follows a success: 150 for 3 pieces at 50.
    int status = sold.isAbsent()                 ? (isWorn(server, request.number(0)) ? Worn : Gone)
                 : price == 0                    ? NotForSale
                 : takeFrom(server, sold, count) ? Sold
                                                 : WrongCount;
    server.push(10403, status);
    if (status == Sold) earn(server, "GameMoney", price * count);
}

void use(GameServer& server, const Request& request)
{
    enum { Used = 0, Gone = -1, LevelTooLow = -2, OverLimit = -3, NoBetterThanNow = -4, AllAtTheTop = -5 };
    Value used = stack(server, request.number(0)), item = shown(server, used), user = hero(server, request.number(1));
    int sort = item["ItemSortId"].toInt();
    // Without a hero as the target, the player's own level counts.
    int lv = (user.isRecord() ? user["Lv"] : server.player["UserLv"]).toInt();
    // Each refusal comes before takeFrom(), so a refused item stays in the bag.
    if (used.isAbsent()) return server.push(10404, Gone);
    if (lv < item["Rank"].toInt() || item["IsBattle"].toBool()) return server.push(10404, LevelTooLow);
    // With 2 tickets used today the third passes; at 3 the answer is OverLimit.
    if (item.has("Chapter") && openedToday(server, item) >= kTicketsADay) return server.push(10404, OverLimit);
    if (item.has("Vip") && item["Vip"].toInt() <= server.player["VipLv"].toInt())
        return server.push(10404, NoBetterThanNow);
    if ((sort == ItemSort::Exp || sort == ItemSort::Levels) && growing(server).empty())
        return server.push(10404, AllAtTheTop);
    takeFrom(server, used);
    recordDeed(server, TaskSort::ID_36_UseGoods, item["GoodsId"].toInt());
    for (auto [itemSort, act] : kUses)
        if (itemSort == sort) {
            act(server, item);
            return server.push(10404, Used);
        }
    // The larger of a share and a fixed amount: 20 percent of 1500 is 300, which beats a BuffNum
    // of 100. HP and MP aren't changed here; the amount is sent to the client, with RoleId 0 for
    // the whole team.
    int part = item["Percent"].toInt() * total(server, user, item["BuffId"].toInt() == kMagic ? "Mp" : "Hp") / 100;
    server.push(10404, Value::record({{"BuffId", item["BuffId"]},
                                      {"BuffNum", std::max(part, item["BuffNum"].toInt())},
                                      {"RoleId", item["IsTeam"].toBool() ? 0 : user["RoleId"].toInt()}}));
}

// The client has switched already.
void switchLifePotion(GameServer& server, const Request& request)
{
    // 1 turns it on, any other number off.
    server.player.set("IsAutoHp", request.number(0) == 1);
}
void switchMagicPotion(GameServer& server, const Request& request)
{
    server.player.set("IsAutoMp", request.number(0) == 1);
}

const Answers bag{
    {10400, list}, {10403, sell}, {10404, use}, {10405, switchLifePotion}, {10406, switchMagicPotion},
};

} // namespace
