#include "windows/goals/NewGuide.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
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
#include "windows/goods/VipUpGrade.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/social/TeamName.h"

#include <algorithm>

static WindowMaker maker({.layout = "NewGuide", .slot = &Common::newGuideWin, .dim = 0},
                         [](const Value& arg) { return make<NewGuide>(arg[0], arg[1], arg[2].toInt()); });

static Value rowOf(int sort, int step)
{
    return SQLite::query("SELECT * FROM newguide WHERE Step = :step AND NewGuideSortId = :sort",
                         SqlParameter::record({{"step", step}, {"sort", sort}}))[0];
}

/// Whether Common names the last row of a lesson. A lesson ends when it gets there, but that is also the row which the
/// server was told last, and which it names at the next login.
static bool isFinished()
{
    Value row = rowOf(Common::newGuideSortId, Common::step);
    return row.isRecord() && row["NextStep"].toInt() <= 0 && guideSort(Common::newGuideSortId).saves;
}

void setNewGuideWindowTop(std::function<void()> onEnd, std::function<void()> onCompeteFunc, int state)
{
    MainRender* root = Common::gameMain->root();
    if (!Common::newGuideWin && isFinished()) return void(Common::step = Common::newGuideSortId = 0);
    if (!root || (Common::step == 0 && Common::newGuideSortId == NewGuideSort::Battle)) return;
    if (!Common::newGuideWin) {
        openWindow("NewGuide", {Callback::of(std::move(onEnd)), Callback::of(std::move(onCompeteFunc)), state});
    } else {
        root->add(Common::newGuideWin.window());
        if (onEnd) Common::newGuideWin->callAtEnd(Callback::of(std::move(onEnd)));
    }
    for (WindowSlot* above : std::initializer_list<WindowSlot*>{&Common::teamNameWin, &Common::vipUpGradeWin})
        if (*above) root->add(above->window());
}

void openLoginGuide()
{
    if (Common::step > 0) return setNewGuideWindowTop();
    Common::newGuideSortId = 0;
}

NewGuide::NewGuide(Value onEnd, Value onCompeteFunc, int state)
    : NewGuideClass(true), _lesson{.sort = Common::newGuideSortId,
                                   .state = state,
                                   .onShown = std::move(onCompeteFunc),
                                   .onEnd = std::move(onEnd)}
{
}

NewGuide::~NewGuide() = default;

// When a lesson begins -----------------------------------------------------------------------------------------

void NewGuide::initialize()
{
    _tipWinBox->setVisible(false);
    _tipWinBox->setTouchable(false);
    setTouch(false);
    _isComplete = true;
    listen(this, "enterFrame", this, &NewGuide::everyFrame);
    listen(this, TouchEvent::kType, this, &NewGuide::touched);
    listen(finTaskTimer.get(), "timer", this, &NewGuide::fingerClickTask);
    onReconnect(this, [this] { // what the row waits for may have been lost
        // After a defeat the town has hidden the lesson.
        bool hasLostFight = guideSort(_lesson.sort).start == GuideSortRow::Battle && !Common::battleWin && visible();
        save(hasLostFight && _lesson.sort != NewGuideSort::Battle ? guide::kFight : _currStep, true);
    });
    syncLesson();
}

/// Shows the lesson that Common names. If the server says that there is none, ends the one that is running.
void NewGuide::syncLesson()
{
    if (Common::newGuideSortId <= 0 || Common::step <= 0) return _lesson.isShown ? closeWin() : void();
    bool isAtRow = !_lesson.isShown || _currStep == Common::step;
    if (_lesson.sort != Common::newGuideSortId || !isAtRow) changeLesson();
    if (_isComplete && !_lesson.isShown && !disposed()) open();
}

/// Ends the lesson completely, or its remains could block the player. Then takes over the one that Common names.
void NewGuide::changeLesson()
{
    liftUnder();
    closeBubble();
    cancel(_lesson.film);
    bool isInItsFight = Common::fight.kind == BattleKind::Guide; // where others than the player's team may fight
    if (isInItsFight) Common::mainUIWin->jobs->lineup.changeBattleReset();
    if (Common::cityWin.isReady()) Common::cityWin->jobs->guide.clearByUi2();
    Callback::run(std::exchange(_lesson, {}).onEnd);
    if (!disposed()) _lesson = {.sort = Common::newGuideSortId};
}

void NewGuide::open()
{
    _lesson.isShown = true;
    Callback::run(std::exchange(_lesson.onShown, {}));
    _row = {};
    _place = {}; // clears the target of the row before, so that a missing one is noticed
    save(next(), true);
    setStep(Common::step);
    if (disposed()) return;
    bool isPlain = guideSort(_lesson.sort).start == GuideSortRow::Plain;
    if (_lesson.state == WAITING && isPlain && !mayBegin()) setVisible(false); // begin() would close what it opens
    const City* city = Common::cityWin.get();
    if (city && city->_myHero && !city->_isLoading) getNpc(); // the street has loaded already
}

/// Starts again with the lesson and step in Common. A new lesson takes over the state of the current one.
void NewGuide::initData2()
{
    if (!_isComplete) return; // initialize() will start there
    if (_lesson.sort != Common::newGuideSortId) {
        int state = _lesson.state;
        changeLesson();
        if (disposed()) return;
        _lesson.state = state;
        _lesson.isShown = true;
    }
    save(next());
    setStep(std::max(Common::step, 1));
}

void NewGuide::restart(int sort, int step)
{
    Common::newGuideSortId = sort;
    Common::step = step;
    initData2();
}

/// Goes back to an earlier row of the lesson.
void NewGuide::startAgain(int step)
{
    _row = {}; // or the row after the current one would be saved
    restart(_lesson.sort, step);
}

void NewGuide::awaitTown()
{
    setVisible(false);
    bool isFirstFight = _lesson.sort == NewGuideSort::Battle && Common::step == 1; // the server has refused it
    if (guideSort(_lesson.sort).start == GuideSortRow::Plain || isFirstFight) _lesson.state = WAITING;
}

void NewGuide::ignoreEcho()
{
    bool wasTold = std::ranges::count(_lesson.told, Common::step) > 0;
    if (wasTold && _lesson.sort == Common::newGuideSortId) Common::step = _currStep;
}

void NewGuide::appear(std::string_view event)
{
    GuideSortRow::Start start = guideSort(_lesson.sort).start;
    if (start != GuideSortRow::Unseen && start != GuideSortRow::Silent) return;
    _lesson.state = PLAYING; // begin() would close the window
    if (visible()) return;
    bool isLearned = _row["ControlName"].toText() == "closeBt"; // the last row only teaches to close the window
    for (const guide::Step& row : guide::kSteps)
        if (!isLearned && row.sort == _lesson.sort && row.until == event) setStep(row.number);
    setVisible(true);
}

void NewGuide::callAtEnd(Value onEnd)
{
    syncLesson();
    _lesson.onEnd = std::move(onEnd);
}

void NewGuide::everyFrame()
{
    syncLesson();
    if (!disposed() && _lesson.state == WAITING && mayBegin()) begin();
    if (disposed()) return;
    bool isInvitation = _lesson.state == PLAYING && visible() && !isLocked() && _row["ControlArea"].toInt() == TownArea;
    const City* town = Common::cityWin.isReady() ? Common::cityWin.get() : nullptr;
    if (isInvitation && town && town->jobs->equips.isOpen()) awaitTown(); // first the player takes his new equipment
    followTarget();
    lock();
    goOnByItself();
}

bool NewGuide::mayBegin() const
{
    const City* city = Common::cityWin.get();
    if (!city || city->_isLoading || !Common::isLoginFinish) return false;
    // First the player takes what he has won, and sees the messages about new heroes, levels and functions.
    bool hasNews =
        city->jobs->equips.isOpen() || Common::gameMain->root()->isAnnouncing() || city->jobs->guide.isNewDue();
    return !hasNews && Common::step >= 1 && Common::newGuideSortId > 0;
}

void NewGuide::begin()
{
    const GuideSortRow& sort = guideSort(Common::newGuideSortId);
    if (sort.start == GuideSortRow::Battle) return beginBattle();
    if (sort.start == GuideSortRow::AfterSkills && !Common::skillWin.isReady()) return;
    _lesson.state = PLAYING;
    if (sort.start == GuideSortRow::Silent) return;
    if (sort.opensBar && Common::isNavigationOpen) Common::cityWin->changeButton();
    if (sort.closesWindows) closeWindows();
    setVisible(sort.start != GuideSortRow::Unseen);
    initData2();
}

void NewGuide::closeWindows()
{
    _lesson.isBeginning = true;
    Common::gameMain->closeAllWinodws();
    _lesson.isBeginning = false;
}

// From row to row ----------------------------------------------------------------------------------------------

void NewGuide::save(int step, bool isFirst)
{
    if (!_lesson.sort || !_currStep || !guideSort(_lesson.sort).saves) return;
    _lesson.told.push_back(step);
    tell(20013, {step, _lesson.sort, isFirst});
}

void NewGuide::sendNewGuideStep()
{
    if (!_isComplete) return void(Common::step = rowOf(Common::newGuideSortId, Common::step)["NextStep"].toInt());
    syncLesson();
    if (disposed()) return;
    save(next());
    if (next() <= 0) return;
    setStep(next());
    if (disposed()) return;
    if (next() <= 0) return endSort();
    constexpr int kFull = 4000;
    if (_lesson.sort == NewGuideSort::Battle && isAwaited("blow") && Common::battleWin)
        Common::mainUIWin->jobs->gauge.initSpBg(kFull, kFull);
    endLateBattle();
}

bool NewGuide::teaches(int sort)
{
    return !SQLite::queryById("SELECT Step FROM newguide WHERE NewGuideSortId = :id LIMIT 1", sort).empty();
}

void NewGuide::setStep(int step)
{
    if (!_lesson.sort) return;
    _currStep = Common::step = step;
    if (_lesson.sort == NewGuideSort::BreakUpSkill && !Common::skillWin) return openSkillWindow(1, 8);
    if (_lesson.sort == NewGuideSort::BreakUpEquip && !Common::roleWin) return openRoleWindow(1, 1);
    Value row = rowOf(_lesson.sort, step);
    if (!row.isRecord()) {
        if (!teaches(_lesson.sort)) closeWin();
        return;
    }
    show(row);
    if (isAwaited("at once")) sendNewGuideStep();
}

void NewGuide::endSort()
{
    const GuideSortRow& sort = guideSort(_lesson.sort);
    if (_lesson.sort == NewGuideSort::Battle) freeStick();
    if (!sort.stays) closeWin();
}

void NewGuide::finish()
{
    if (_lesson.isBeginning) return;
    Value last = SQLite::rowById("SELECT max(Step) AS Step FROM newguide WHERE NewGuideSortId = :id", _lesson.sort);
    save(last["Step"].toInt());
    closeWin();
}

void NewGuide::leave(const BaseUI* window)
{
    guideOwner(_row["ControlArea"].toInt()) == window ? finish() : closeWin();
}

void NewGuide::closeWin()
{
    if (disposed() || _lesson.isBeginning) return;
    if (_lesson.sort == NewGuideSort::TaskBtClick) return restart(NewGuideSort::SkillRaid, 1);
    Common::step = Common::newGuideSortId = 0;
    finTaskTimer->stop();
    Value onEnd = std::exchange(_lesson.onEnd, {});
    changeLesson(); // to none
    NewGuideClass::closeWin();
    Callback::run(onEnd);
}
