// What the new-player guide shows in the line-up.
#include "data/Common.h"
#include "data/Identifiers.h"
#include "hud/MainUIWin.h"
#include "kit/GuideRows.h"
#include "windows/goals/NewGuide.h"
#include "windows/heroes/Team.h"

using namespace NewGuideSort;

static const std::vector<GuideEvent> kEvents = {
    {"drawn", ChangeTeam, 3},
    {"drawn", ClickTeam, 2},
    {"drawn", ChangeLeader, 2},
};

void Team::report(std::string_view event) { reportToGuide(kEvents, event); }

void Team::setGuide()
{
    constexpr double kStandby = 220;
    auto scroll = [this](double x) { _teamBigBox->scrollTo(x, 0, 1); };
    auto captain = [=, this] {
        chooseCaptainBox();
        advanceGuide();
        if (!Common::newGuideWin) return;
        if (Common::mainUIWin->inBattleNum() > 1) return Common::newGuideWin->changeLeader2();
        scroll(kStandby);
        Common::newGuideWin->changeLeader1();
    };
    auto firstPartner = [=, this] {
        constexpr int kChoosePlace = 4, kMakeCaptain = 12;
        int sort = Common::newGuideSortId, step = Common::step;
        if (sort == ChangeTeam && step == kChoosePlace) {
            choosePartnerBox(2);
            scroll(kStandby);
            advanceGuide(2);
        } else if (sort == ChangeLeader2 || (sort == ChangeTeam && step == kMakeCaptain)) {
            if (_shown[2]) changeCaptain(_shown[2]);
            advanceGuide(sort == ChangeTeam ? 2 : 1);
        }
    };
    auto secondPartner = [=, this] {
        choosePartnerBox(3);
        scroll(660);
    };
    auto firstStandby = [=, this] {
        if (!_shown[kFirstStandby]) return;
        if (Common::newGuideSortId == ChangeLeader1) return changeCaptain(_shown[kFirstStandby]), advanceGuide();
        if (Common::newGuideSortId != ChangeTeam) return;
        _place = 2;
        changePartner(_shown[kFirstStandby]);
        scroll(0);
        advanceGuide();
    };
    setGuideRows(this, {
                           {"roleInfoBg1", captain, 0},
                           {"roleInfoBg2", firstPartner, 0},
                           {"roleInfoBg3", secondPartner},
                           {"roleInfoBg4", firstStandby, 0},
                           {"closeBt", [this] { closeWin(); }},
                       });
}
