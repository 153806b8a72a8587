// The bag: listing, selling and using goods.
#include "data/GoodsSort.h"
#include "server/State.h"

namespace
{

constexpr int kGemTab = 17, kMagic = 3;

void riseAll(Peer& peer, const Value&)
{
    const Value heroes = peer.player["RoleList"];
    for (const Value& hero : heroes) hero.merge(Value::record({{"Lv", hero["Lv"].toInt() + 1}, {"NowExp", 0}}));
    refresh(peer); // once for all heroes: the client celebrates each rise of the team's power
    for (const Value& hero : heroes) peer.push(20007, hero["RoleId"]);
}

constexpr int kTicketsADay = 3;

/// How many attempts tickets have already added today in the item's dungeon.
int openedToday(Peer& peer, const Value& item) { return today(peer)["More " + item["Chapter"].toText()].toInt(); }

void openDungeon(Peer& peer, const Value& item)
{
    today(peer).set("More " + item["Chapter"].toText(), openedToday(peer, item) + 1);
}

/// What an item of a sort does when it is used. Items of other sorts restore HP or MP.
struct Use {
    int itemSort;
    void (*act)(Peer& peer, const Value& item);
};
constexpr Use kUses[] = {
    {2, [](Peer& peer, const Value& item) { earn(peer, "NowSp", item["BuffNum"].toInt()); }},
    {9, [](Peer& peer, const Value& item) { earn(peer, "NowPH", item["BuffNum"].toInt()); }},
    {11, [](Peer& peer, const Value& item) { gainExp(peer, item["BuffNum"].toInt()); }},
    {12, [](Peer& peer, const Value& item) { earn(peer, "GameMoney", item["BuffNum"].toInt()); }},
    {13, riseAll},
    {14, openDungeon},
    {16,
     [](Peer& peer, const Value& item) {
         change(peer, {{"VipLv", std::max(peer.player["VipLv"].toInt(), item["Vip"].toInt())}});
         refresh(peer); // a VIP level unlocks some skills earlier
     }},
};

/// Lists one tab of the bag. Equipment is among the items; gems are sent with the tab's number as their sort.
void list(Peer& peer, const Request& request)
{
    int sort = request.number(0);
    Value goods = Value::list();
    for (const Value& stack : peer.player["Bag"]) {
        Value record = shown(peer, stack);
        int own = record["GoodsSortId"].toInt(), tab = own == GoodsSort::Equip   ? int(GoodsSort::Item)
                                                       : own == GoodsSort::Jewel ? kGemTab
                                                                                 : own;
        if (tab != sort) continue;
        if (tab == kGemTab) record.set("GoodsSortId", kGemTab);
        if (!record.has("Rank")) record.set("Rank", 1); // cells without a rank can't be selected
        goods.push(record);
    }
    peer.push(10400, goods);
}

bool isWorn(Peer& peer, int userBagId)
{
    for (const Value& hero : peer.player["RoleList"])
        if (find(hero["Equips"], "UserBagId", userBagId).isRecord()) return true;
    return false;
}

void sell(Peer& peer, const Request& request)
{
    enum { Sold = 0, Gone = -1, NotForSale = -2, WrongCount = -3, Worn = -4 };
    Value sold = stack(peer, request.number(0));
    int count = request.number(1), price = shown(peer, sold)["SellPrice"].toInt();
    int status = sold.isAbsent()               ? (isWorn(peer, request.number(0)) ? Worn : Gone)
                 : price == 0                  ? NotForSale
                 : takeFrom(peer, sold, count) ? Sold
                                               : WrongCount;
    peer.push(10403, status);
    if (status == Sold) earn(peer, "GameMoney", price * count);
}

void use(Peer& peer, const Request& request)
{
    enum { Used = 0, Gone = -1, LevelTooLow = -2, OverLimit = -3, NoBetterThanNow = -4 };
    Value used = stack(peer, request.number(0)), item = shown(peer, used), user = hero(peer, request.number(1));
    int lv = (user.isRecord() ? user["Lv"] : peer.player["UserLv"]).toInt();
    if (used.isAbsent()) return peer.push(10404, Gone);
    if (lv < item["Rank"].toInt() || item["IsBattle"].toBool()) return peer.push(10404, LevelTooLow);
    if (item.has("Chapter") && openedToday(peer, item) >= kTicketsADay) return peer.push(10404, OverLimit);
    if (item.has("Vip") && item["Vip"].toInt() <= peer.player["VipLv"].toInt())
        return peer.push(10404, NoBetterThanNow);
    takeFrom(peer, used);
    did(peer, TaskSort::ID_36_UseGoods, item["GoodsId"].toInt());
    for (auto [sort, act] : kUses)
        if (sort == item["ItemSortId"].toInt()) {
            act(peer, item);
            return peer.push(10404, Used);
        }
    int part = item["Percent"].toInt() * total(peer, user, item["BuffId"].toInt() == kMagic ? "Mp" : "Hp") / 100;
    peer.push(10404, Value::record({{"BuffId", item["BuffId"]},
                                    {"BuffNum", std::max(part, item["BuffNum"].toInt())},
                                    {"RoleId", item["IsTeam"].toBool() ? 0 : user["RoleId"].toInt()}}));
}

// The client has switched already.
void switchLifePotion(Peer& peer, const Request& request) { peer.player.set("IsAutoHp", request.number(0) == 1); }
void switchMagicPotion(Peer& peer, const Request& request) { peer.player.set("IsAutoMp", request.number(0) == 1); }

const Answers bag{
    {10400, list}, {10403, sell}, {10404, use}, {10405, switchLifePotion}, {10406, switchMagicPotion},
};

} // namespace
