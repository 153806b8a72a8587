/*
 * Sends the player from the advice window to the places where heroes grow stronger. The VIP level
 * decides which of two buttons appears, the one for the first top-up or the one that leads to the
 * outfits.
 */
#include "windows/goals/BeComeStrong.h"

#include "city/City.h"
#include "data/Common.h"
#include "kestor/Places.h"
#include "windows/goals/First.h"

static WindowMaker
    maker({.layout = "Becomestrong", .slot = &Common::becomestrongWin, .codes = {0, 0}, .closeOrder = 21},
          [](const Value&) { return make<BeComeStrong>(); });
void openbecomestrongWindow() { openWindow("Becomestrong"); }

void BeComeStrong::initialize()
{
    bool hasVip = Common::vipLv > 0;
    _gotoFirstBt->setVisible(!hasVip);
    _gotoAlchemyBt->setVisible(hasVip);
}

void BeComeStrong::gotoStrengthen() { goTo(Place::Strengthen); }
void BeComeStrong::gotoAlchemy() { goTo(Place::Outfits); }
void BeComeStrong::gotoPet() { goTo(Place::Pets); }
// Tests the level again, since it may have risen after initialize chose the button. The cast to
// void gives both branches one type.
void BeComeStrong::gotoFirst() { Common::vipLv == 0 ? void(follow(openFirstWindow)) : gotoAlchemy(); }

// These go through the town, which checks whether the function is open yet.
void BeComeStrong::gotoSkill()
{
    if (Common::cityWin) follow([] { Common::cityWin->openSkill(); });
}
void BeComeStrong::gotoRecast()
{
    if (Common::cityWin) Common::cityWin->openRecastingWin();
}
