// What the new-player guide shows in the team window.
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "hud/MainUIWin.h"
#include "kit/GuideRows.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/Team.h"

using namespace NewGuideSort;

// Each lambda does what a tap on its box would do in the current step of the guide, and
// setGuideRows ties it to the box by name.
void Team::setGuide()
{
    constexpr double kStandby = 220;
    constexpr Point kAboveWords{0, -50};
    auto scroll = [this](double x) { _teamBigBox->scrollTo(x, 0, 1); };
    auto captain = [=, this] {
        chooseCaptainBox();
        tellGuide("touch");
        // tellGuide runs first, so the guide window is looked up only after it.
        if (!Common::newGuideWin) return;
        // With more than one hero in battle a partner can take over as captain; otherwise the
        // strip scrolls to the heroes on standby.
        if (Common::mainUIWin->inBattleNum() > 1) return Common::newGuideWin->changeLeader2();
        scroll(kStandby);
        Common::newGuideWin->changeLeader1();
    };
    auto firstPartner = [=, this] {
        // In step ChangeLeader2 the hero in box 2 becomes captain, and an empty box does nothing.
        if (Common::newGuideSortId == ChangeLeader2) return void(_shown[2] ? changeCaptain(_shown[2]) : void());
        choosePartnerBox(2);
        scroll(kStandby);
    };
    auto secondPartner = [=, this] {
        choosePartnerBox(3);
        scroll(660);
    };
    // Returns false if the first standby box is empty.
    auto firstStandby = [=, this] {
        if (!_shown[kFirstStandby]) return false;
        if (Common::newGuideSortId == ChangeLeader1) return changeCaptain(_shown[kFirstStandby]), true;
        // The box to fill is set before the change is asked for.
        _place = 2;
        changePartner(_shown[kFirstStandby]);
        scroll(0);
        return true;
    };
    setGuideRows(this, {
                           {"roleInfoBg1", captain, {}, kAboveWords},
                           {"roleInfoBg2", firstPartner, {}, kAboveWords},
                           {"roleInfoBg3", secondPartner, {}, kAboveWords},
                           {"roleInfoBg4", firstStandby, {}, kAboveWords},
                       });
}
