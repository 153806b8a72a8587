// The bag: what lies in it, selling, using.
#include "server/State.h"

namespace
{

constexpr int kGemTab = 17;

/// What using an item of a sort does; without a row it heals the hero.
struct Use {
    int itemSort;
    void (*act)(Peer& peer, int number);
};
constexpr Use kUses[] = {
    {9, [](Peer& peer, int number) { earn(peer, "NowPH", number); }},
    {11, [](Peer& peer, int number) { gainExp(peer, number); }},
    {12, [](Peer& peer, int number) { earn(peer, "GameMoney", number); }},
};

void list(Peer& peer, const Request& request)
{
    int sort = request.number(0) == kGemTab ? int(GoodsSort::Jewel) : request.number(0);
    Value goods = Value::list();
    for (const Value& stack : peer.player["Bag"])
        if (Value record = shown(peer, stack); record["GoodsSortId"].toInt() == sort) goods.push(record);
    peer.push(10400, goods);
}

void sell(Peer& peer, const Request& request)
{
    enum { Sold = 0, Gone = -1, WrongCount = -3 };
    Value sold = stack(peer, request.number(0));
    int count = request.number(1), price = shown(peer, sold)["SellPrice"].toInt();
    int status = sold.isAbsent() ? Gone : takeFrom(peer, sold, count) ? Sold : WrongCount;
    peer.push(10403, status);
    if (status == Sold) earn(peer, "GameMoney", price * count);
}

void use(Peer& peer, const Request& request)
{
    enum { Used = 0, Gone = -1, LevelTooLow = -2 };
    constexpr int kLife = 4, kMagic = 3, kPotion = 300;
    Value used = stack(peer, request.number(0)), item = shown(peer, used), user = hero(peer, request.number(1));
    if (used.isAbsent()) return peer.push(10404, Gone);
    if (user.isRecord() && user["Lv"].toInt() < item["Rank"].toInt()) return peer.push(10404, LevelTooLow);
    takeFrom(peer, used);
    did(peer, TaskSort::ID_36_UseGoods, item["GoodsId"].toInt());
    for (auto [sort, act] : kUses)
        if (sort == item["ItemSortId"].toInt()) {
            act(peer, item["BuffNum"].toInt());
            return peer.push(10404, Used);
        }
    peer.push(10404, Value::record({{"BuffId", item["ItemSortId"].toInt() == 2 ? kMagic : kLife},
                                    {"BuffNum", std::max(kPotion, item["BuffNum"].toInt())},
                                    {"RoleId", user["RoleId"].toInt()}}));
}

// The client has switched already.
void switchLifePotion(Peer& peer, const Request& request) { peer.player.set("IsAutoHp", request.number(0) == 1); }
void switchMagicPotion(Peer& peer, const Request& request) { peer.player.set("IsAutoMp", request.number(0) == 1); }

const Answers bag{
    {10400, list}, {10403, sell}, {10404, use}, {10405, switchLifePotion}, {10406, switchMagicPotion},
};

} // namespace
