#pragma once

#include "data/RoleObj.h"
#include "kit/BaseUI.h"

/// One of the player's heroes in the column at a window's left edge.
class HeroHeadItem : public Container
{
public:
    static constexpr int _height = 81; ///< from one row to the next

    explicit HeroHeadItem(RoleObj* hero);

    const Ref<RoleObj> _data;
    Ref<Image> _heroPic;
    Ref<Image> _chooseK; ///< marks the chosen one
    Ref<Image> _headPic; ///< marks the captain
};

/// The column of heroes. Each has the place of his class; one is chosen.
class HeroColumn
{
public:
    /// `tapped` is called for each tap on a hero.
    void fill(BaseUI* window, Container* column, Point corner, std::function<void(HeroHeadItem*)> tapped);
    HeroHeadItem* row(int roleId) const; ///< null if the player has no such hero
    HeroHeadItem* first() const;
    /// False if he is chosen already.
    bool choose(HeroHeadItem* row);
    RoleObj* hero() const { return _chosen ? _chosen->_data.get() : nullptr; } ///< the chosen one

private:
    Ref<Container> _column;
    Weak<HeroHeadItem> _chosen;
};
