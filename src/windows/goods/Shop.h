#pragma once

#include "childclass/EquipShopClass.h"
#include "data/Windows.h"
#include "kit/CountPicker.h"
#include "kit/Rows.h"
#include "platform/time/Timer.h"

/// The town's shop: up to four shelves with a tab each, and a shopkeeper who talks.
class Shop : public EquipShopClass
{
public:
    /// `firstSort`: the GoodsSort of the shelf to open first; 0 = items.
    explicit Shop(int firstSort = 0) : _firstSort(firstSort) {}

    void getGoodsBySortId(int sort) override;
    void hideItemBox() override;
    void plus() override { _count.add(1); }
    void lessen() override { _count.add(-1); }
    void buyItem() override;
    /// Buys new goods for the current shelf with crystals.
    void refreshShop();
    void dataReceive(int code, const Value& body) override;

private:
    enum Talk { Welcome, FirstBuy, Buy, Refresh };

    void initialize() override;
    void showShelves(const Value& kinds);
    void fetchShelf();
    void showGoods(const Value& shelf);
    void openItemBox(const Value& article);
    void say(Talk talk);

    int _firstSort, _kind = 2, _buys = 0;
    Value _kinds = Value::list(); ///< the kinds of shelves that the player has
    Value _article;               ///< the one in the purchase box
    Tabs _tabs;
    CountPicker _count;
    Delayed _silence;
};

namespace Common
{
inline Slot<Shop> equipShopWin;
}
void openEquipShopWindow(int chooseSort = 0);
