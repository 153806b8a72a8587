// What the new-player guide shows in the hero window.
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "kit/GuideRows.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/newguide/Sorts.h"
#include "windows/heroes/role/Role.h"

using namespace NewGuideSort;

/// The close button of the uppermost open box, or that of the window.
Node* Role::wayOut() const
{
    auto layer = [this](const Node* close) { return close->parent()->visible() ? indexOf(close->parent()) : -1; };
    Node* way = _btn_closeBt;
    for (const auto& close : {_strengthen_bg, _break_bg, _recast_bg, _insertStone_bg, _allStone_bg, _makeStone_bg,
                              _clothes_bg, _minBox1_bg, _minBox2_bg})
        if (layer(close) > layer(way)) way = close;
    return way;
}

/// At the end of a lesson the player is free, and the finger shows him the way out of every box that he opens.
void Role::pointOut()
{
    if (Common::newGuideWin && isAwaited("left")) Common::newGuideWin->setStep(Common::step);
}

void Role::setGuide()
{
    auto slot = [this](const char* name) { return [=, this](int) -> Node* { return _worn.slot(name); }; };
    auto showSlot = [this] {
        int sort = Common::newGuideSortId;
        _worn.showEquipInfo(_worn.slot(sort == StrengthenArmor  ? "ringImg_1"
                                       : sort == StrengthenRing ? "necklaceImg_1"
                                                                : "weaponImg_1"));
    };
    auto strengthen = [this] {
        constexpr int kTimes = 3;
        if (_upgrades.isWaiting()) return false; // nothing is sent, so it doesn't count
        strengthenUp();
        return Common::newGuideSortId != StrengthenArmor || ++_strengthened >= kTimes;
    };
    setGuideRows(this, {
                           {"closeBt", {}, [this](int) { return wayOut(); }},
                           {"weaponImg_1", showSlot, slot("weaponImg_1")},
                           {"clothesImg_1", showSlot, slot("clothesImg_1")},
                           {"necklaceImg_1", showSlot, slot("necklaceImg_1")},
                           {"ringImg_1", showSlot, slot("ringImg_1")},
                           {"btn_strengthenBt", strengthen},
                           {"item", [this] { _gems.choose((*_list_allStoneList->collection())[0]); },
                            [this](int) { return _list_allStoneList->row(0); }},
                       });
    if (Common::newGuideWin) Common::newGuideWin->appear("opened");
    tellGuide("opened");
    bool isFight = guideSort(Common::newGuideSortId).start == GuideSortRow::Battle; // it was lost, and stays hidden
    if (!Common::newGuideWin || !isGuided() || isFight) return;
    setNewGuideWindowTop();
    Common::newGuideWin->setVisible(true); // a lesson may be hidden until the player has come here
}

/// Starts a lesson, or brings it to the top if it is running.
void Role::startGuide(int sort)
{
    if (Common::newGuideSortId != sort) return;
    if (!Common::newGuideWin) Common::step = 1;
    setNewGuideWindowTop();
}
