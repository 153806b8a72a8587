/*
 * Builds the column of hero portraits, and keeps track of the chosen one. fill() comes first,
 * since the other lookups use the column it stores; rows are found again by the name that their
 * constructor gives them.
 */
#include "windows/heroes/HeroHeadItem.h"

#include "data/Team.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Visual.h"

#include <fmt/format.h>

HeroHeadItem::HeroHeadItem(RoleObj* hero) : _data(hero)
{
    auto picture = [this](const std::string& name, Point at) {
        auto image = make<Image>(commonPicture(name));
        image->move(at.x, at.y);
        add(image);
        return image;
    };
    // This writes to the shared hero object, not just to the row.
    hero->Pic = fmt::format("roletouxiang{}", hero->RoleId);
    setName(fmt::format("heroHead_{}", hero->RoleId));
    _heroPic = picture(hero->Pic, {12, 12});
    _chooseK = picture("selecttouxiang", {_heroPic->x() + _heroPic->width() - 10, _heroPic->y()});
    _chooseK->setVisible(false);
    if (hero->IsHead) _headPic = picture("captainIcon", {26, 68});
}

// Expects a column without other children, because the tap handler and first() treat each child as
// a hero's row.
void HeroColumn::fill(BaseUI* window, Container* column, Point corner, std::function<void(HeroHeadItem*)> tapped)
{
    _column = column;
    for (RoleObj* hero : team()) {
        if (hero->Id <= 0) continue;
        auto row = make<HeroHeadItem>(hero);
        // The class sets the place, so missing classes leave gaps: RoleId 3 stands 162 below the
        // corner.
        row->move(corner.x, corner.y + (hero->RoleId - 1) * HeroHeadItem::_height);
        column->add(row);
    }
    listen(column, TouchEvent::kType, window, [column, tapped = std::move(tapped)](TouchEvent& event) {
        for (int i = 0; i < column->count(); ++i)
            if (isTap(event, column->childAt(i))) return tapped(static_cast<HeroHeadItem*>(column->childAt(i)));
    });
}

HeroHeadItem* HeroColumn::row(int roleId) const
{
    return static_cast<HeroHeadItem*>(_column->child(fmt::format("heroHead_{}", roleId)));
}

// The first in team order, which needn't be the topmost.
HeroHeadItem* HeroColumn::first() const { return static_cast<HeroHeadItem*>(_column->childAt(0)); }

// Moves the mark from the old row to this one, which must not be null. The old row is held weakly
// and may be gone.
bool HeroColumn::choose(HeroHeadItem* row)
{
    if (_chosen == row) return false;
    if (_chosen) _chosen->_chooseK->setVisible(false);
    row->_chooseK->setVisible(true);
    _chosen = row;
    return true;
}
