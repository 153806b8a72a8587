#pragma once

#include "childclass/BagClass.h"
#include "data/Windows.h"
#include "kit/CountPicker.h"
#include "kit/Rows.h"
#include "windows/goods/HeroBox.h"

/// The player's goods, which he can inspect, use and sell.
class Bag : public BagClass
{
public:
    explicit Bag(int firstSort = 2) : _firstSort(firstSort) {}

    void getItemBySortId(int sort) override;
    void openUseItemBox() override;
    void openSellGoodsBox() override;
    void sellGoods() override;
    void autoUse() override;
    void dataReceive(int code, const Value& body) override;

private:
    void initialize() override;

    void fetch();
    void fillGrid(const Value& goods);
    void countsChanged(const Value& stacks);
    void removeStack(Collection* shown, int index);
    void choose(const Value& goods);
    void showActions(const Value& goods);
    void showEffects(const Value& equip);

    void closeSales();
    bool use(const Value& item, int heroId); ///< false if the same request is still running
    void useItem(int role);
    void floatUp(const std::string& gained);

    int _firstSort;
    Tabs _tabs;
    Value _chosen; ///< the record that the buttons act on
    CountPicker _count;
    HeroBox _heroes;
    int _usedRole = 0; ///< class of the hero who used an item last
    Point _usePlace, _sellPlace;
};

namespace Common
{
inline Slot<Bag> bagWin;
}
void openBagWindow(int firstChoose = 2);
