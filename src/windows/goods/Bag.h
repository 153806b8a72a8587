#pragma once

#include "childclass/BagClass.h"
#include "kit/CountPicker.h"
#include "kit/Rows.h"

class RoleObj;

/// What the player owns: he looks at it, uses it and sells it.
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
    /// What the bars of a hero show; they climb to what he has.
    struct Bars {
        int hp = 0, mp = 0;
    };

    void initialize() override;

    void fillGrid(const Value& goods);
    void countsChanged(const Value& stacks);
    void removeStack(Collection* shown, int index);
    void choose(const Value& goods);
    void showActions(const Value& goods);
    void showEffects(const Value& equip);

    void use(const Value& item, int heroId);
    void used(const Value& item, const Value& answer);
    void feel(const Value& answer);

    void showHeroes();
    void touchHero(int role, TouchEvent& event);
    void useItem(int role);
    void showBars(int role, const RoleObj& hero);
    void climb();

    int _firstSort;
    Tabs _tabs;
    Value _chosen; ///< the record that the buttons act on
    CountPicker _count;
    std::array<Bars, 6> _bars; ///< by hero class, from 1 on
    int _lastUser = 0;         ///< the hero class that an item was last used on
    Point _usePlace, _sellPlace;
};
