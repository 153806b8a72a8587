#include "city/GuideHooks.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "data/TaskSort.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/GuideRows.h"
#include "platform/ui/Collection.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Story.h"
#include "windows/goods/Fashionshop.h"
#include "windows/heroes/skill/Skill.h"

namespace city
{

static Kestor* controller() { return Common::gameMain.get(); }
static void raise() { setNewGuideWindowTop(); }
static void closeGuide()
{
    if (Common::newGuideWin) Common::newGuideWin->closeWin();
}

// The finger --------------------------------------------------------------------------------------

Point GuideHooks::coverBoxPos() const
{
    return {_city._navCoverBox->x() + _city._buttonBox->x(), _city._navCoverBox->y() + _city._buttonBox->y()};
}

Node* GuideHooks::getUiButton(const std::string& name)
{
    Ref<Node> button = _city.control<Node>(name.starts_with('_') ? name.substr(1) : name);
    if (!button) return nullptr;
    if (button == _city._navBt) _isClick = false;
    bool isHidden = button->parent() == _city._buttonBox && Common::isNavigationOpen && !Common::isCityOut;
    if (isHidden) _city.changeButton(); // a touch on the tasks had closed the bar
    if (Common::newGuideWin) pointAt(*button);
    return button;
}

/// Points at the middle of a button. For these three the guide has its own places.
void GuideHooks::pointAt(const Node& button)
{
    for (const Node* own : std::initializer_list<Node*>{_city._taskList, _city._navBt, _city._pickEquipBt})
        if (&button == own) return;
    Rect place = button.bounds(&_city);
    Point at{place.x + place.width / 2, place.y + place.height / 2};
    if (button.parent() == _city._buttonBox) // its position when the bar is open
        at = {at.x - _city._buttonBox->x() + _city.jobs->bar.shownX(), at.y - _city._buttonBox->y()};
    Common::newGuideWin->setPosByControl(int(at.x), int(at.y));
}

// Touches that the guide hands over ---------------------------------------------------------------

/// Does what the layout says about the control, with some exceptions. After an early return the touch doesn't count
/// for the lesson.
void GuideHooks::uiButtonDo(const Touch* touch, const std::string& name)
{
    if (touch->phase == TouchPhase::Ended) return raise();
    if (touch->phase != TouchPhase::Began) return;
    int sort = Common::newGuideSortId;
    if (name == "taskList") return runTask();        // tells the guide itself
    if (name == "raidBt" || name == "pvpBt") return; // the player's touch reaches these directly
    if (name == "giftBt" && sort != NewGuideSort::MoneyTree) return;
    if (name == "talkBt") {
        if (sort != NewGuideSort::TaskBtClick) return;
        openFashionShopWindow();
        return closeGuide();
    }
    if (name == "navBt" && std::exchange(_isClick, true)) return; // once each time that the guide points at it
    if (name == "jumpBt")
        _city.jobs->movement.jumpMap();
    else if (name == "skillBt" && sort == NewGuideSort::UpSkillRole2Part2)
        openSkillWindow(2);
    else if (!_city.pressControl(name))
        return;
    if (Common::newGuideWin) raise();
    tellGuide("touch");
}

void GuideHooks::runTask()
{
    Value task = _city.jobs->tasks.firstTask();
    if (task.isAbsent()) return;
    int sort = Common::newGuideSortId;
    bool isFinish = task["IsFinish"].toBool();
    if (sort == NewGuideSort::ComboSkill && !isFinish) {
        openSkillWindow();
        return void(tellGuide("touch"));
    }
    _city.jobs->tasks.clickTask(task);
    bool goesOn = sort != Common::newGuideSortId || // another lesson has begun
                  sort == NewGuideSort::OpenBigMap ||
                  (!isFinish && (sort == NewGuideSort::StrengthenArmor || sort == NewGuideSort::StrengthenRing));
    if (!goesOn) closeGuide();
}

void GuideHooks::taskNew(const Touch* touch)
{
    if (_city._taskList->bounds(&_city).contains(touch->point)) uiButtonDo(touch, "taskList");
}

void GuideHooks::clickTaskNew()
{
    if (Common::newGuideSortId == NewGuideSort::Task1) closeGuide();
    if (_city._taskList->touchable()) _city.jobs->bar.reSetButton();
}

void GuideHooks::taskNewGuide()
{
    bool isFirstWay = Common::nowTaskId == guide::kWayOutTask || Common::nowTaskId == guide::kWayOnTask;
    bool isDone = _city.jobs->tasks.firstTask()["IsFinish"].toBool();
    if (isFirstWay && !isDone && !Common::isCityOut) { // the player has to walk on
        closeGuide();
        raise();
        if (Common::newGuideWin && Common::newGuideWin->finTaskTimer) Common::newGuideWin->finTaskTimer->start();
    }
    if (Common::nowTaskId == guide::kComboTask && isLesson("menu")) {
        if (Common::newGuideWin) Common::newGuideWin->initData2();
        raise();
    }
}

// The HUD of the first guide ----------------------------------------------------------------------

void GuideHooks::clearByUi2()
{
    bool isFirst = Common::newGuideSortId == NewGuideSort::Battle;
    bool isComplete = !isFirst && _city._buttonBox->touchable();
    if (isComplete || _city._isStorying || _city._isLeaving) return;
    bool isShown = !isFirst || isLesson("road") || isLesson("town");
    _city._buttonBox->setTouchable(!isFirst);
    _city.jobs->hud.clearByUi(isShown);
    if (isShown) _city.jobs->bar.initButtonBox();
    _city.jobs->hud.showRaidTrial();
}

// New functions -----------------------------------------------------------------------------------

bool GuideHooks::isStreetFree() const
{
    const Node* tasks = _city._taskList; // hidden during a story
    return tasks && tasks->visible() && !_city._isLoading && !controller()->_mask && !Common::storyWin &&
           !isWindowOpen();
}

/// The first new function that has a lesson.
static Value firstNew()
{
    if (Common::newGuideSortId == NewGuideSort::Battle || Common::isCityOut) return {}; // the buttons are in the town
    for (const Value& function : Common::getNewFunctionArr)
        if (function["NewGuideStep"].toInt() > 0) return function;
    return {};
}

static bool hasLesson(const Value& function)
{
    int sort = function["NewGuideSortId"].toInt();
    return sort > 0 && sort != NewGuideSort::Strengthen;
}

/// Whether the player has time for something new.
bool GuideHooks::isIdle() const
{
    if (!isStreetFree() || _city.jobs->autoWalk.isUnderWay()) return false;
    bool hasNews = Common::isShowLvUp || Common::gpuStage->mainRender->isAnnouncing() || _city.jobs->equips.isOpen();
    return !hasNews && !_city.jobs->tasks.firstTask()["IsFinish"].toBool(); // the player hands it in first
}

bool GuideHooks::isNewDue() const { return !firstNew().isAbsent() && isIdle(); }

/// Flies the icons of all new functions to their buttons. The guide is hidden meanwhile.
static void playNew(std::function<void()> start = {}, std::function<void()> end = {})
{
    if (Common::getNewFunctionArr.empty()) return;
    Weak<NewGuide> hidden = Common::newGuideWin && Common::newGuideWin->visible() ? Common::newGuideWin.get() : nullptr;
    if (hidden) hidden->setVisible(false);
    Common::gpuStage->mainRender->playNewMovie(std::exchange(Common::getNewFunctionArr, Value::list()),
                                               std::move(start), [=] {
                                                   if (hidden) hidden->setVisible(true);
                                                   if (end) end();
                                               });
}

void GuideHooks::getNew()
{
    // The lesson may have to wait. Meanwhile the server begins only one that the next task needs, and after a logout it
    // begins this one.
    Value first = firstNew();
    if (hasLesson(first) && !isGuided()) tell(20013, {first["NewGuideStep"], first["NewGuideSortId"], false});
}

static void beginLesson(const Value& function)
{
    Common::step = function["NewGuideStep"].toInt();
    Common::newGuideSortId = function["NewGuideSortId"].toInt();
    raise();
}

/// Begins the lesson of a function whose icon flew during another one, unless the server has begun it meanwhile.
void GuideHooks::beginLaterLesson() const
{
    Value& later = Common::laterLessons;
    if (int begun = findRow(later, "NewGuideSortId", Common::newGuideSortId); begun >= 0) later.removeAt(begun);
    if (later.empty() || isGuided() || Common::isCityOut || !isIdle()) return;
    Value next = later[0];
    later.removeAt(0);
    beginLesson(next);
}

void GuideHooks::showNew()
{
    if (!isNewDue()) return beginLaterLesson();
    Value first = firstNew();
    int sort = first["NewGuideSortId"].toInt();
    playNew(
        [=, this] {
            _city.jobs->bar.reSetButton();
            if (hasLesson(first)) isGuided() ? Common::laterLessons.push(first) : beginLesson(first);
        },
        [=, this, town = Weak<City>(&_city)] {
            if (!town) return;
            if (Common::newGuideWin && Common::newGuideSortId == sort) {
                _city.changeButton();
                tellGuide("flown");
            } else if (Common::nowTaskId == guide::kWayOutTask) {
                if (_city._taskInfoArr[0]["TaskSortId"] == TaskSort::ID_2_Talk)
                    controller()->setIsActivate(false); // until that talk begins
                _city.jobs->tasks.chooseTaskByNew();
            }
        });
}

void GuideHooks::getNewNoGuide()
{
    Common::gpuStage->mainRender->afterNews(&_city, [] {
        // If one of them has a lesson, all wait for showNew().
        if (!Common::isCityOut && firstNew().isAbsent()) playNew();
    });
}

void GuideHooks::showEffect(const std::string& strip, double x, double y, const std::string& icon)
{
    MainRender* root = Common::gpuStage->mainRender;
    auto box = make<Container>();
    box->move(x, y);
    root->add(box);
    playClip(box, _city.selectResArrByName(strip), {},
             {.fps = 0, .onEnd = [box = box.get()] { box->removeFromParent(true); }});
    auto image = make<Image>(::icon(icon));
    image->setPivot(int(image->width()) / 2, int(image->height()) / 2);
    image->move(3, -45);
    box->add(image);
}

} // namespace city
