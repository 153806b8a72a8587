#include "windows/goals/NewGuide.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/GuideRows.h"
#include "stage/MainRender.h"
#include "windows/goals/newguide/Areas.h"
#include "windows/goals/newguide/Sorts.h"
#include "windows/goals/Story.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/social/TeamName.h"

#include <algorithm>

static WindowMaker maker({.layout = "NewGuide", .slot = &Common::newGuideWin, .dim = 0},
                         [](const Value& arg) { return make<NewGuide>(arg[0], arg[1], arg[2].toInt()); });

void setNewGuideWindowTop(std::function<void()> onEnd, std::function<void()> onCompeteFunc, int state)
{
    MainRender* root = Common::gameMain->root();
    if (!root || (Common::step == 0 && Common::newGuideSortId == NewGuideSort::Battle)) return;
    if (Common::newGuideWin)
        root->add(Common::newGuideWin.window());
    else
        openWindow("NewGuide", {Callback::of(std::move(onEnd)), Callback::of(std::move(onCompeteFunc)), state});
    if (Common::teamNameWin) root->add(Common::teamNameWin.window());
}

void openLoginGuide()
{
    if (Common::step > 0) return setNewGuideWindowTop();
    Common::newGuideSortId = 0;
}

NewGuide::NewGuide(Value onEnd, Value onCompeteFunc, int state)
    : NewGuideClass(true), _onEnd(std::move(onEnd)), _onComplete(std::move(onCompeteFunc)), _state(state)
{
}

NewGuide::~NewGuide() = default;

// When it begins -----------------------------------------------------------------------------------------------

void NewGuide::initialize()
{
    _tipWinBox->setVisible(false);
    _tipWinBox->setTouchable(false);
    setTouch(false);
    _isComplete = true;
    _followedAt = Clock::now();
    listen(this, "enterFrame", this, &NewGuide::everyFrame);
    listen(this, TouchEvent::kType, this, &NewGuide::touched);
    listen(finTaskTimer.get(), "timer", this, &NewGuide::fingerClickTask);
    whenLineIsBack(this, [this] { sayPlace(); });
    _sort = Common::newGuideSortId;
    if (!_sort) return;
    Callback::run(std::exchange(_onComplete, {}));
    _currStep = Common::step;
    save(_nextStep);
    _isFirstSave = false;
    setStep(_currStep);
    if (disposed()) return;
    hideUntilBegin();
    if (!Common::cityWin) return;
    if (visible()) Common::cityWin->jobs->tasks.hideFinger();
    if (Common::cityWin->_myHero && !Common::cityWin->_isLoading) getNpc(); // the street was faster
}

/// The sort and the step are those of Common.
void NewGuide::initData2(int, int)
{
    if (!_isComplete) return; // it will begin there
    if (Common::cityWin) Common::cityWin->jobs->tasks.hideFinger();
    _sort = Common::newGuideSortId;
    _currStep = std::max(Common::step, 1);
    save(_nextStep);
    setStep(_currStep);
}

void NewGuide::restart(int sort, int step)
{
    Common::newGuideSortId = sort;
    Common::step = step;
    initData2(step, sort);
}

/// Another one follows, and begins as if there had been none before: what is left of that would hold the player.
void NewGuide::startOver()
{
    _state = WAITING;
    _isFirstSave = true;
    _isHeld = false; // whoever held it lets go of his own one only
    _nextStep = 1;
    initData2(Common::step, Common::newGuideSortId);
    _isFirstSave = false;
    if (disposed()) return;
    hideUntilBegin();
    if (!visible() && Common::cityWin) Common::cityWin->jobs->tasks.showFinger();
}

/// What was opened before it begins would close again.
void NewGuide::hideUntilBegin()
{
    if (_state == WAITING && guideSort(_sort).start == GuideSortRow::Plain && !mayBegin()) setVisible(false);
}

void NewGuide::hold(bool isHeld)
{
    _isHeld = isHeld;
    setVisible(!isHeld);
    if (isHeld && _isComplete) initData2(Common::step, Common::newGuideSortId);
}

void NewGuide::awaitTown()
{
    setVisible(false);
    if (guideSort(_sort).start == GuideSortRow::Plain) _state = WAITING;
}

void NewGuide::everyFrame()
{
    if (_sort && Common::newGuideSortId && _sort != Common::newGuideSortId) startOver();
    if (!disposed() && _state == WAITING && mayBegin()) begin();
    if (disposed()) return;
    followTarget();
    lock();
    constexpr double kPatience = 4000;
    if (!isLost()) _followedAt = Clock::now();
    if (Clock::now() - _followedAt < kPatience) return;
    tell(20013, {0, _sort, false}); // it doesn't come again
    closeWin();
}

/// The player stands in the street, and what the row points at has gone with its window or its fight.
bool NewGuide::isLost() const
{
    bool isTaught = _state == PLAYING && visible() && guideSort(_sort).start != GuideSortRow::Silent;
    if (!isTaught || _sort == NewGuideSort::Battle || _bubble) return false;
    if (Common::isCityOut && _row["ControlArea"].toInt() == TownArea) return false; // its buttons are back when he is
    const City* city = Common::cityWin.get();
    const Node* tasks = city ? city->child("taskList") : nullptr; // a story hides them
    bool isFree = tasks && tasks->visible() && !city->_isLoading && !Common::gameMain->_mask && !Common::storyWin;
    return isFree && _place == Rect{} && !isWindowOpen();
}

bool NewGuide::mayBegin() const
{
    const City* city = Common::cityWin.get();
    bool isFree = city && !city->_isLoading && !city->jobs->equips.isOpen(); // what was won is taken first
    return !_isHeld && Common::isLoginFinish && isFree && Common::step >= 1 && Common::newGuideSortId > 0;
}

void NewGuide::begin()
{
    const GuideSortRow& sort = guideSort(Common::newGuideSortId);
    if (sort.start == GuideSortRow::Battle) return beginBattle();
    if (sort.start == GuideSortRow::AfterSkills && !Common::skillWin.isReady()) return;
    _state = PLAYING;
    if (sort.start == GuideSortRow::Silent) return;
    if (sort.opensBar && Common::isNavigationOpen) Common::cityWin->changeButton();
    if (sort.closesWindows) Common::gameMain->closeAllWinodws();
    if (disposed()) return; // a window took it along
    setVisible(sort.start != GuideSortRow::Unseen);
    initData2(Common::step, Common::newGuideSortId);
    if (!visible() && Common::cityWin) Common::cityWin->jobs->tasks.showFinger(); // it leads to the window
}

// From row to row ----------------------------------------------------------------------------------------------

void NewGuide::save(int step)
{
    if (_sort && _currStep && guideSort(_sort).saves) tell(20013, {step, _sort, _isFirstSave});
}

/// What the row waits for, a wave or a fight, may have gone down with the line.
void NewGuide::sayPlace()
{
    if (_sort && guideSort(_sort).saves) tell(20013, {_currStep, _sort, true});
}

void NewGuide::saveEnd()
{
    Value last = SQLite::rowById("SELECT max(Step) AS Step FROM newguide WHERE NewGuideSortId = :id", _sort);
    tell(20013, {last["Step"], _sort, _isFirstSave});
}

static Value rowOf(int sort, int step)
{
    return SQLite::query("SELECT * FROM newguide WHERE Step = :step AND NewGuideSortId = :sort",
                         SqlParameter::record({{"step", step}, {"sort", sort}}))[0];
}

/// `step` of Common follows the row that is shown: what a row shows may depend on the one before.
void NewGuide::sendNewGuideStep()
{
    if (!_isComplete) return void(Common::step = rowOf(Common::newGuideSortId, Common::step)["NextStep"].toInt());
    _isFirstSave = false;
    _sort = Common::newGuideSortId;
    save(_nextStep);
    if (_nextStep <= 0) return;
    setStep(_nextStep);
    if (disposed()) return;
    if (_nextStep <= 0) return endSort();
    Common::step = _currStep;
    constexpr int kFull = 4000;
    if (_sort == NewGuideSort::Battle && isAwaited("blow") && Common::battleWin)
        Common::mainUIWin->jobs->gauge.initSpBg(kFull, kFull);
    endLateBattle();
}

bool NewGuide::teaches(int sort)
{
    return !SQLite::queryById("SELECT Step FROM newguide WHERE NewGuideSortId = :id LIMIT 1", sort).empty();
}

void NewGuide::setStep(int step)
{
    _currStep = step;
    if (!_sort) return;
    if (_sort == NewGuideSort::BreakUpSkill && !Common::skillWin) return openSkillWindow(1, 8);
    if (_sort == NewGuideSort::BreakUpEquip && !Common::roleWin) return openRoleWindow(1, 1);
    Value row = rowOf(_sort, step);
    if (!row.isRecord()) {
        if (!teaches(_sort)) closeWin();
        return;
    }
    _nextStep = row["NextStep"].toInt();
    show(row);
    if (_until == "at once") sendNewGuideStep();
}

void NewGuide::endSort()
{
    const GuideSortRow& sort = guideSort(_sort);
    if (Common::cityWin && sort.bringsBarBack) Common::cityWin->jobs->guide.showButton(true);
    if (_sort == NewGuideSort::Battle) freeStick();
    if (!sort.stays) closeWin();
}

void NewGuide::closeWin()
{
    if (disposed()) return;
    liftUnder();
    bool isFight = guideSort(_sort).start == GuideSortRow::Battle && _sort != NewGuideSort::Battle;
    if (isFight) Common::mainUIWin->jobs->lineup.changeBattleReset();
    if (_sort == NewGuideSort::TaskBtClick) return restart(NewGuideSort::SkillRaid, 1);
    constexpr int kKnowsTheTown = 25;
    if (Common::cityWin && getHighestLv()["Lv"].toInt() < kKnowsTheTown) Common::cityWin->jobs->tasks.showFinger();
    Common::step = Common::newGuideSortId = 0;
    finTaskTimer->stop();
    closeBubble();
    Value onEnd = std::exchange(_onEnd, {});
    NewGuideClass::closeWin();
    Callback::run(onEnd);
}
