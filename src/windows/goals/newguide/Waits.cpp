// A lesson never stops: a row whose event has already happened, or can't happen any more, goes on by itself.
#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "city/Kinds.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "kestor/Kestor.h"
#include "kit/GuideRows.h"
#include "stage/actors/Hero.h"
#include "stage/actors/HeroClip.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/newguide/Areas.h"
#include "windows/goals/newguide/Sorts.h"
#include "windows/goals/Story.h"
#include "windows/social/TeamName.h"
#include "wire/ClientSocket.h"

#include <algorithm>

static bool isBeaten()
{
    auto lives = [](const HeroClip& army) { return !army._isDead; };
    return Common::battleWin && !Common::battleWin->_enemyArmyArr.any(lives);
}

/// Whether the guard to whom the first guide leads isn't in the street.
static bool isGuardMissing()
{
    return std::ranges::none_of(Common::cityWin->_allHeroArr,
                                [](const Hero* hero) { return hero->_resSortId == ResSort::NewGuide; });
}

/// Whether the finger points at a skill that the leader hasn't learned.
static bool isUnlearned()
{
    if (!Common::battleWin || guidedAction()) return false;
    battle::Jobs& jobs = *Common::battleWin->jobs;
    bool areLaid = jobs.button(1)._actionType;
    return areLaid && std::ranges::any_of(jobs.buttons, [](const battle::SkillButton& button) {
               return !button._actionType && button.control() == Common::newGuideWin->curActivedObj();
           });
}

/// Events that leave something behind, by which the guide sees that they have happened.
static constexpr struct {
    std::string_view event;
    bool (*hasHappened)();
} kPast[] = {
    {"won", isBeaten},
    {"cast", isUnlearned},
    {"flown", [] { return Common::newGuideSortId != NewGuideSort::Battle; }}, // the guide is hidden while icons fly
    {"closed", [] { return Common::cityWin && !Common::teamNameWin && !isWindowOpen(); }},
    {"said", [] { return isLesson("road") && Common::nowTaskId >= guide::kWayOutTask; }},
};

/// How long the row waits at most, as things stand, in ms; 0 = as long as the player likes.
double NewGuide::patience() const
{
    constexpr double kLost = 4000, kWindow = 5000, kSilent = 15000;
    bool isFirst = _lesson.sort == NewGuideSort::Battle;
    bool isHis = isAwaited("said") || isAwaited("won") || isAwaited("report"); // he takes his time for it
    if (_bubble || isHis || Common::teamNameWin) return 0;
    if (Common::battleWin) return isEmpty() && Common::battleWin->isTutorial() ? kSilent : 0;
    const City* city = Common::cityWin.get();
    if (!city || guideSort(_lesson.sort).start == GuideSortRow::Silent) return 0;
    bool isUnseen = !_lesson.isSeen && !_lesson.isRestarted;
    if (!city->jobs->guide.isStreetFree()) return !isFirst && isWindowOpen() && (isEmpty() || isUnseen) ? kWindow : 0;
    if (isFirst) return isEmpty() || isAwaited("talk") ? kSilent : 0;
    // The town's buttons come back when he returns.
    if (Common::isCityOut && _row["ControlArea"].toInt() == TownArea) return 0;
    return _place == Rect{} ? kLost : 0;
}

/// Whether the row shows neither a control nor a tip.
bool NewGuide::isEmpty() const { return _row["ControlName"].toText().empty() && !_row["IsShowTipk"].toInt(); }

/// Called every frame.
void NewGuide::goOnByItself()
{
    bool isFirst = _lesson.sort == NewGuideSort::Battle;
    bool hasBegun = _lesson.state == PLAYING || isFirst || Common::battleWin;
    bool isOnline = Common::socketConn && Common::socketConn->isConnect();
    bool isBusy = !isOnline || Common::gameMain->root()->isAnnouncing();
    if (!visible() || !hasBegun || isBusy) return void(_lesson.followedAt = Clock::now());
    auto isPast = [](const auto& past) { return isAwaited(past.event) && past.hasHappened(); };
    if (std::ranges::any_of(kPast, isPast)) return sendNewGuideStep();

    if (_bubble || _place != Rect{}) _lesson.isSeen = true;
    double patience = this->patience();
    if (!patience) _lesson.followedAt = Clock::now();
    if (!patience || Clock::now() - _lesson.followedAt < patience) return;
    _lesson.followedAt = Clock::now();
    if (isAwaited("talk") && !isGuardMissing()) return Common::cityWin->jobs->autoWalk.newNpcByMove();
    if (isFirst && isAwaited("flown")) return getNpc();
    if (isFirst && isAwaited("named")) return createTeamName();
    bool isOver = !_row.isRecord() || next() <= 0;
    if (!isOver && (isFirst || isEmpty())) return sendNewGuideStep();
    // After a login the lesson may be at a row in a window, which is closed now. The last one only teaches to close it.
    bool isNew = !isOver && !_lesson.isSeen && _row["ControlName"].toText() != "closeBt";
    if (isNew && !std::exchange(_lesson.isRestarted, true)) {
        startAgain(1);
        return setNewGuideWindowTop(); // above a window that it has opened
    }
    isNew ? closeWin() : finish();
}
