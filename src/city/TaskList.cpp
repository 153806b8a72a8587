#include "city/TaskList.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "city/TaskListItem_City.h"
#include "city/TaskRoutes.h"
#include "data/Common.h"
#include "data/GuideSteps.h"
#include "data/Inter.h"
#include "data/SQLite.h"
#include "data/TaskSort.h"
#include "data/Team.h"
#include "kestor/Kestor.h"
#include "kit/assets/EffectTexture.h"
#include "kit/GuideRows.h"
#include "kit/Rows.h"
#include "kit/Visual.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/goals/First.h"
#include "windows/goals/Helper.h"
#include "windows/goals/NewGuide.h"
#include "windows/goods/Fashionshop.h"

namespace city
{

constexpr int kMainLine = 1;           ///< TaskTypeId
constexpr int kFingerLv = 25;          ///< above this level the player finds his tasks without the finger
constexpr Point kFingerPlace{209, 20}; ///< on a task, beside its text
constexpr int kGap = 10, kRowStep = TaskListItem_City::kHeight + kGap;

void TaskList::start()
{
    _choices = listen(_city._taskList, "change", &_city, [this] { chooseTask(); });
    _city._taskList->setRow<TaskListItem_City>();
    _city._taskList->setLayout(ListLayout::vertical(kGap));
}

void TaskList::stop()
{
    if (auto choices = std::exchange(_choices, nullptr)) choices->remove();
    if (_clickMov) _clickMov->setVisible(false);
}

Value TaskList::firstTask() const
{
    const Collection* shown = _city._taskList->collection();
    return shown ? (*shown)[0] : Value();
}

int TaskList::rowOf(const char* key, int value) const
{
    const Collection* shown = _city._taskList->collection();
    return shown ? findRow(shown->list(), key, value) : -1;
}

int TaskList::storyRow() const { return rowOf("TaskTypeId", kMainLine); }

/// Lessons that point at the list speak of one task: the one about strengthening, or the main story's.
int TaskList::taughtRow() const
{
    int row =
        Common::newGuideSortId == NewGuideSort::StrengthenArmor ? rowOf("TaskSortId", TaskSort::ID_4_Intensify) : -1;
    return row < 0 ? storyRow() : row;
}

void TaskList::lift(int row)
{
    if (row <= 0) return;
    Collection* shown = _city._taskList->collection();
    Value task = (*shown)[row];
    shown->remove(task);
    shown->insert(0, task);
}

int TaskList::storyTask() const
{
    const Collection* shown = _city._taskList->collection();
    return shown ? (*shown)[storyRow()]["TaskId"].toInt() : 0;
}

// What the server says ----------------------------------------------------------------------------

bool TaskList::getTaskList(const Value& tasks)
{
    int before = storyTask();
    _city._taskInfoArr = tasks.isList() ? tasks : Value::list();
    for (const Value& task : tasks)
        if (task["TaskTypeId"] == kMainLine) Common::nowTaskId = task["TaskId"].toInt();
    _city._taskList->setItems(tasks.copy());
    _city.jobs->streets.loadPlotData();
    if (!tasks.empty()) markTask();
    _city.jobs->hud.changeAutomaticBt();
    _city.jobs->hud.changeOpenLvBtn();
    bool isNew = storyTask() != before;
    if (isNew) _city.jobs->guide.taskNewGuide(); // or it would close the lesson about the same task
    return isNew;
}

/// For tasks that are in the list already, only the progress is updated.
static Value progressOf(const Value& changes, const Collection& shown)
{
    Value list = changes.copy();
    for (int i = 0; i < list.size(); ++i)
        for (const Value& row : shown.list())
            if (Value task = list[i]; row["TaskId"] == task["TaskId"]) {
                list.set(i, Value::record());
                for (const char* key : {"TaskId", "UserTaskId", "NowNum", "IsFinish"}) list[i].set(key, task[key]);
            }
    return list;
}

void TaskList::refreshTaskList(const Value& changes)
{
    if (!_city._taskList->collection()) _city._taskList->setItems(Value::list());
    auto isOver = [](const Value& task) { return task["UserTaskId"].toInt() == 0; };
    bool isLed = false;
    Value news = progressOf(changes, *_city._taskList->collection());
    for (const RowChange& change : mergeRows(_city._taskList->collection(), news, "TaskId", isOver, true)) {
        const Value& ways = _city._taskInfoArr;
        if (change.kind == RowChange::New) isLed |= addTask(change.row);
        if (change.kind == RowChange::Left && ways.indexOf(change.row) >= 0) ways.removeAt(ways.indexOf(change.row));
    }
    if (isLed) _city._taskInfoArr = changes;

    const Value& first = _city._taskInfoArr[0];
    bool isDone = first["NowNum"].toInt() == first["NeedNum"].toInt();
    if (!changes.empty() && isDone && Common::chapterId < 3) markTask();
    _city.jobs->guide.taskNewGuide();
    if (Common::nowTaskId == guide::kOutfitTask) openFashionShopWindow();
    if (Common::nowTaskId == guide::kTopUpTask) openFirstWindow();
    _city.jobs->hud.changeOpenLvBtn();
    _city.jobs->hud.changeAutomaticBt();
}

/// Returns true if the main story goes on with a walk.
bool TaskList::addTask(const Value& task)
{
    _city._taskInfoArr.insert(0, task);
    if (task["TaskTypeId"] != kMainLine) return false;
    Common::nowTaskId = task["TaskId"].toInt();
    _city.jobs->streets.loadPlotData();
    return task["IsAutoMove"].toBool();
}

// Choices -----------------------------------------------------------------------------------------

void TaskList::chooseTask()
{
    Value task = _city._taskList->selectedItem();
    if (task.isAbsent()) return;
    bool isOnWay = isLesson("gate"); // he is to walk to the guard in this street
    // The task can be chosen later.
    if (Common::battleWin || isOnWay) return _city._taskList->setSelectedIndex(-1);
    _city._taskInfoArr = Value::list({task});
    _isStorySought = false;
    _city.jobs->guide.clickTaskNew();
    clickTask(task);
    if (_city._taskList->touchable()) {
        _city._taskList->setTouchable(false);
        after(&_city, 1s, [this] { _city._taskList->setTouchable(true); });
    }
    _city._taskList->setSelectedIndex(-1);
    _city.jobs->meeting.stopGather();
}

/// In its own stage the task leads onward, not back to the map.
static bool isInItsStage(const Value& task)
{
    return Common::isCityOut && task["TaskSortId"] == TaskSort::ID_20_MoveToNext && !task["IsFinish"].toBool() &&
           streetRow(task["StreetId"].toInt())["GroupCityStreetId"] == Common::groupCityStreetId;
}

/// The chapter of the task's street; -1 if it has none.
static int chapterOf(const Value& task)
{
    Value street = streetRow(task["StreetId"].toInt());
    return street.isRecord() ? street["ChapterId"].toInt() : -1;
}

void TaskList::clickTask(const Value& task)
{
    auto lead = [=, this] { follow([&] { leadTo(task); }); };
    if (task["IsFinish"].toBool() && _city.jobs->protocol.sendFinishTask(task["UserTaskId"].toInt(), lead)) return;
    lead();
}

/// Leads the player to the place where the task is done.
void TaskList::leadTo(const Value& task)
{
    int chapter = _city._tagetCharpterId = chapterOf(task);
    if (isInItsStage(task) && _city.jobs->autoWalk.goOn()) return showWalk(true);
    if (task["LimitLv"].toInt() > 0)
        return Common::gameMain->openTipBox(Inter::City_LimitLv, [] { follow([] { openHelperWindow(1); }); });

    int sort = task["TaskSortId"].toInt();
    bool isFar = task["IsAutoMove"].toBool();
    if (sort == TaskSort::ID_16_Bag) isFar = isFar && task["StreetId"].toInt() != Common::streetId;
    showWalk(isFar && sort != TaskSort::ID_16_Bag);
    if (sort == TaskSort::ID_3_Gather) _city.jobs->autoWalk.findRoleByGather();
    if (isFar) return walkTo(task);
    if (sort == TaskSort::ID_16_Bag) return _city.openBag();
    if (sort == TaskSort::ID_20_MoveToNext || sort == TaskSort::ID_35_Tollgate)
        return openBigMapWindow(false, 0, std::max(chapter, 0)); // its stage may belong to another town
    if (chapter != -1 && chapter != Common::chapterId && Common::streetId != kStreetWithoutMap)
        return openBigMapWindow(true);
    openByTask(_city, task);
}

void TaskList::walkTo(const Value& task)
{
    Journey way{.street = task["StreetId"].toInt(), .target = task["TargetId"].toInt()};
    if (task["TaskSortId"].toInt() != TaskSort::ID_16_Bag)
        way.x = SQLite::rowById("SELECT MapX FROM plot WHERE Id = :id", way.target)["MapX"].toInt();
    _city.jobs->autoWalk.findRoad(way);
}

/// Shows the sign for walking by himself.
void TaskList::showWalk(bool isShow)
{
    if (!_moveEffect && isShow) {
        _moveEffect = playClip(_city._taskList, _city.selectResArrByName("findRoad"), {150, 15},
                               {.fps = 0, .pivot = ClipStyle::Own, .loop = true});
        _moveEffect->setName("findRoad");
    }
    if (_moveEffect) _moveEffect->setVisible(isShow);
}

void TaskList::showSigns()
{
    if (_city._myHero && !Common::gameMain->_mask && !_city.jobs->autoWalk.isUnderWay()) showWalk(false);
    if (Common::newGuideWin && Common::newGuideWin->curActivedObj() == _city._taskList) lift(taughtRow());
    if (!_clickMov) return;
    int row = fingerRow();
    _clickMov->setVisible(row >= 0 && isFree() && placeFinger(row));
}

void TaskList::chooseTaskByNew()
{
    lift(storyRow());
    if (!_city._taskInfoArr.empty() && _city._taskList->selectedIndex() < 0 && _city._myHero)
        return _city._taskList->setSelectedIndex(0);
    cancel(_retry);
    _retry = after(&_city, 500ms, [this] { chooseTaskByNew(); });
}

bool TaskList::chooseTaskByOther()
{
    const Collection* shown = _city._taskList->collection();
    int row = storyRow() == 0 ? 1 : 0;
    if (!shown || shown->size() <= row) return false;
    _city._taskList->setSelectedIndex(row);
    return true;
}

// The finger --------------------------------------------------------------------------------------

void TaskList::initFinger()
{
    Frames frames = EffectTexture::getTextureMovie("fingerclick");
    _clickMov = make<EffectMovie>("fingerclick", frames, std::max<double>(frames.size(), 1));
    _clickMov->setName("fingerclick");
    _clickMov->setTouchable(false);
    _clickMov->setVisible(false);
    playClip(_city._taskList, _clickMov, kFingerPlace, {.loop = true});
}

void TaskList::releaseFinger()
{
    if (auto finger = std::exchange(_clickMov, nullptr)) finger->removeFromParent(true);
}

void TaskList::pointAtStory()
{
    _isStorySought = true;
    _city._taskList->scrollTo(0, storyRow() * kRowStep);
}

/// The row at which the finger points; -1 if the player finds his tasks without it.
int TaskList::fingerRow() const
{
    if (_isStorySought) return storyRow();
    return firstTask().isRecord() && getHighestLv()["Lv"].toInt() <= kFingerLv ? 0 : -1;
}

/// Whether the player may choose a task now, and has nothing else to look at first.
bool TaskList::isFree() const
{
    bool isLed = Common::newGuideSortId == NewGuideSort::Battle ||
                 (Common::newGuideWin && Common::newGuideWin.window()->visible());
    bool isWalking = _moveEffect && _moveEffect->visible(); // at the same place
    bool hasNews = Common::gpuStage->mainRender->isAnnouncing() || _city.jobs->equips.isOpen();
    return _city.jobs->guide.isStreetFree() && !isLed && !isWalking && !hasNews;
}

/// The finger points at the button for the way home if that is the task. Returns false if the player has scrolled the
/// task out of sight.
bool TaskList::placeFinger(int row)
{
    bool isWayHome =
        Common::isCityOut && (*_city._taskList->collection())[row]["TaskSortId"] == TaskSort::ID_21_BackCity;
    Container* box = isWayHome ? static_cast<Container*>(&_city) : _city._taskList.get();
    if (_clickMov->parent() != box) box->add(_clickMov);
    if (isWayHome) {
        Rect button = _city._mapBackCityBt->bounds(&_city);
        _clickMov->move(button.x + button.width / 2, button.y + button.height / 2);
        return true;
    }
    double y = kFingerPlace.y + row * kRowStep - _city._taskList->scrollY();
    _clickMov->move(kFingerPlace.x, y);
    return y >= 0 && y <= _city._taskList->height();
}

/// Lets the first task flash, unless a lesson runs or the list is hidden.
void TaskList::markTask()
{
    if (Common::newGuideWin || isGuided() || Common::series != Series::None) return;
    const List* list = _city._taskList;
    showEffect("taskEffect", list->x() + list->offset().x + list->width() / 2,
               list->y() + list->offset().y + TaskListItem_City::kHeight / 2.0, &_city);
}

} // namespace city
