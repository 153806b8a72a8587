/*
 * Runs the window of daily tasks, with its activity bar and the chests that open at certain
 * amounts of activity. It loads the glow effect, then asks for the state with 11300; the reply
 * fills the chests and the bar, while the tasks come from Common::dailyTaskList. A press on a row
 * goes to act, which claims a finished task or hands an unfinished one to the town. Changes return
 * through refreshDaily, which marks tasks that leave; their rows play an effect and then call
 * leave, which removes them and raises the activity.
 */
#include "windows/goals/Daily.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Format.h"
#include "data/Inter.h"
#include "data/TaskSort.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/EffectTexture.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Boxes.h"
#include "kit/Goods.h"
#include "kit/Money.h"
#include "kit/Rows.h"
#include "windows/goals/DailyListItem_Daily.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Vip.h"

#include <algorithm>

static WindowMaker maker({.layout = "Daily", .slot = &Common::dailyWin, .codes = {11300, 11399}, .closeOrder = 9},
                         [](const Value&) { return make<Daily>(); });
void openDailyWindow() { openWindow("Daily"); }

constexpr const char* kGlow = "frameeffect";
constexpr double kFullActivity = 112, kBarTop = 46;

void Daily::initialize()
{
    _dailyList->setVisible(false);
    _dailyList->setRow<DailyListItem_Daily>();
    _dailyList->setLayout(ListLayout::vertical(0));
    onRow(_dailyList, this, [this](const Value& task) { act(task); });
    showBalances(this, {.gold = _goldNum, .crystals = _moneyNum});
    listen(_goodsTipBox.get(), TouchEvent::kType, this, [this](TouchEvent& event) {
        if (event.touch(_goodsTipBox, TouchPhase::Ended)) closeBox(_goodsTipBox);
    });
    // Draws the empty state at once, because the real one is requested only after the glow has
    // loaded. Until then the chests have no goods and stay hidden.
    showBar(0);
    showActivity();
    EffectQueqeIno::load(this, {kGlow}, [this] {
        for (int i = 1; i <= kChests; ++i) addGlow(i);
        askView(this, 11300, {}, [this](const Value& state) { showState(state); });
    });
}

void Daily::openMoneyTree()
{
    closeWin();
    follow(openMoneyTreeWindow);
}

void Daily::openVip()
{
    closeWin();
    follow([] { openVipWindow(); });
}

void Daily::closeWin()
{
    // Each glow is taken out of the array before it is disposed, so a second call finds null and
    // skips it.
    for (Chest& chest : _chests)
        if (chest.glow) std::exchange(chest.glow, nullptr)->dispose();
    DailyClass::closeWin();
}

// Activity and its chests --------------------------------------------------------------------------------------

void Daily::addGlow(int chest)
{
    EffectMovie::buildEffectByName(this, kGlow, [=, this](Ref<EffectMovie> glow) {
        _chests[chest].glow = glow;
        glow->setTouchable(false);
        Rect icon = itemBg(chest)->bounds(chestBox(chest));
        playClip(chestBox(chest), glow, {icon.x + icon.width / 2, icon.y + icon.height / 2}, {.loop = true});
        // The glow may be built before or after the state arrives. Its visibility is therefore set
        // here as well as in showChest, which skips a chest that has no glow yet.
        glow->setVisible(isWaiting(chest));
    });
}

void Daily::showState(const Value& state)
{
    _activity = state["ActiveNum"].toInt();
    // The reply counts from 0 and the window from 1, so entry 0 belongs to chest 1.
    for (int i = 1; i <= kChests; ++i) _chests[i].goods = state["ActiveList"][i - 1];
    showActivity();
    showTasks();
}

bool Daily::isWaiting(int chest) const
{
    const Value& goods = _chests[chest].goods;
    return goods.isRecord() && _activity >= goods["ActiveNum"].toInt() && !goods["IsReceive"].toBool();
}

void Daily::showActivity()
{
    _cirNum->setText(_activity);
    setShown({_cir, _cirNum}, _activity > 0);
    // Two tweens would both write _shownActivity, so the old one is stopped first. The new one
    // starts from the value shown at that moment, which avoids a jump. The target is capped: an
    // activity of 120 moves the bar to 112, while the label still says 120.
    Tween::stopAll(_dailyExp);
    tween(_dailyExp.get(), 0.5, easeOut)
        ->to([this] { return _shownActivity; }, [this](double now) { showBar(now); },
             std::min<double>(_activity, kFullActivity));
    for (int i = 1; i <= kChests; ++i) showChest(i);
}

/// Fills the bar from below and puts the number beside its top.
void Daily::showBar(double activity)
{
    _shownActivity = activity;
    // With a texture 200 high and an activity of 28, top is 200 * (1 - 0.25) = 150. The lowest 50
    // pixels are shown and the image moves down to y = 46 + 150, so its lower edge stays in place.
    double full = _dailyExp->texture()->height(), top = full * (1 - activity / kFullActivity);
    _dailyExp->show({0, top, _dailyExp->texture()->width(), full - top});
    _dailyExp->setY(kBarTop + top);
    _cir->setY(kBarTop + top - _cir->height() / 2);
    _cirNum->setY(_cir->y() + 4);
}

void Daily::showChest(int chest)
{
    constexpr unsigned kPlain = 0xFFFFFF, kGrey = 0x666666;
    const Value& goods = _chests[chest].goods;
    chestBox(chest)->setVisible(goods.isRecord());
    if (!goods.isRecord()) return;
    int needed = goods["ActiveNum"].toInt();
    chestNum(chest)->setText(needed);
    itemBg(chest)->setTexture(icon(goods["Pic"].toText()));
    itemBg(chest)->setColor(goods["IsReceive"].toBool() && _activity >= needed ? kGrey : kPlain);
    if (_chests[chest].glow) _chests[chest].glow->setVisible(isWaiting(chest));
}

void Daily::gainReward(int chest)
{
    const Value& goods = _chests[chest].goods;
    if (!goods.isRecord()) return;
    // A chest that is still out of reach or already opened shows its contents instead of
    // requesting the reward.
    if (!isWaiting(chest))
        return openInfoBox({_goodsTipBox, _goodsImg, _goodsName, _goodsInfo, _sellMoney, 0.75}, goods);
    askOnce(this, itemBg(chest), 11305, {goods["ActiveNum"]}, [=, this](const Value& status) {
        if (refused(11305, status, Refuses::AllBut0)) return;
        // The mark makes isWaiting false, so showChest greys the picture and hides the glow
        // without asking for the state again.
        goods.set("IsReceive", true);
        showChest(chest);
    });
}

// Tasks --------------------------------------------------------------------------------------------------------

/// Shows the controller's records in a list of its own, so that a removed task can stay until its effect has ended.
void Daily::showTasks()
{
    if (Common::dailyTaskList.empty()) return;
    Common::dailyTaskList.sortByNumber("TaskTypeId");
    Value tasks = Value::list();
    for (const Value& task : Common::dailyTaskList) {
        // A mark left on the record from an earlier showing would make its new row leave as soon
        // as it is drawn.
        task.set("isPlayEffect", false);
        tasks.push(task);
    }
    _dailyList->setItems(tasks);
    _dailyList->setVisible(true);
}

void Daily::act(const Value& task)
{
    using namespace TaskSort;
    static const std::vector<int> kRouted = {
        ID_4_Intensify, ID_8_BattleTime,    ID_10_Alchemy,      ID_16_Bag,       ID_18_OpenRaid,  ID_19_OpenTrialRaid,
        ID_23_Recast,   ID_24_UpSkill,      ID_27_1v1,          ID_28_3v3,       ID_29_GetDebris, ID_30_UseDebris,
        ID_31_BuyGoods, ID_32_UseMoneyTree, ID_33_UpgradeGuard, ID_34_Cultivate, ID_35_Tollgate,  ID_36_UseGoods,
        ID_42_TeamRaid, ID_43_Hundred,      ID_44_Elite,        ID_45_Search,    ID_46_Trial};
    if (task["IsFinish"].toBool()) return claim(task);
    // Type 1 is routed whatever its sort; other types must have their sort in the table, or the
    // press does nothing.
    bool isRouted = task["TaskTypeId"].toInt() == 1 ||
                    std::find(kRouted.begin(), kRouted.end(), task["TaskSortId"].toInt()) != kRouted.end();
    // Stands after the claim, so a finished task that has just slid up can be claimed at once.
    // What is held back for a moment is the jump to another place.
    if (_claimed.isTapOn(_dailyList->collection()->indexOf(task))) return;
    if (isRouted && Common::cityWin) Common::cityWin->jobs->tasks.clickTask(task);
}

void Daily::claim(const Value& task)
{
    // Success needs no handling here, because the row changes when refreshDaily receives the
    // updated task.
    askOnce(this, nullptr, {11301, 20025, 11304}, {task["Id"]}, [](const Value& status) { refused(11301, status); });
}

// Uses 11302 twice: with 1 it answers with the price, with 0 it makes the payment. Between the
// two, the player must have enough crystals and confirm.
void Daily::finishNow(Node* pressed, const Value& task)
{
    // Keeps the id of the latest press. If task B is pressed while the price of task A is on its
    // way, A's answer finds another id and is dropped.
    Value id = _hurried = task["Id"];
    askOnce(this, pressed, 11302, {id, 1}, [=, this](const Value& answer) {
        int price = answer.toInt();
        if (refused(11302, answer)) return task["isPaid"].toBool() ? claim(task) : void();
        if (!price || id != _hurried) return; // the question doesn't name the task
        if (!canPay({.crystals = price}, {.question = Inter::Daily_NotSpar})) return;
        confirm(this, strReplace(Inter::Daily_NeedSpar, price), [=, this] {
            askOnce(
                this, nullptr, {11302, 20025, 11304}, {id, 0}, [](const Value& status) { refused(11302, status); },
                [=] { task.set("isPaid", true); }); // perhaps, so a refusal may mean that it is finished
        });
    });
}

void Daily::refreshData()
{
    if (Collection* shown = _dailyList->collection()) shown->updateAll();
}

void Daily::dataReceive(int code, const Value& body)
{
    if (code == 11300) showState(body);                            // sent when a new day begins
    // This code lies in the range registered for this window, so it arrives here and is passed on
    // under the number given to the controller.
    if (code == 11304) Common::gameMain->dataReceive(20025, body); // the controller keeps the tasks
}

// Matches tasks to rows by TaskId. A UserTaskId of 0 means that the task leaves: its row is marked
// rather than removed, so that it can play its effect first. A leaving task without a row is
// ignored, and a new one goes to the top.
void Daily::refreshDaily(const Value& tasks)
{
    Collection* shown = _dailyList->collection();
    if (!shown) return;
    for (const Value& task : tasks) {
        bool leaves = task["UserTaskId"].toInt() == 0, isKnown = false;
        for (int i = 0; i < shown->size(); ++i) {
            Value row = (*shown)[i];
            if (row["TaskId"] != task["TaskId"]) continue;
            isKnown = true;
            if (leaves)
                row.set("isPlayEffect", true);
            else
                for (const char* key : {"IsFinish", "IsGet", "NowNum"}) row.set(key, task[key]);
            shown->update(i);
        }
        if (!isKnown && !leaves) shown->insert(0, task);
    }
}

void Daily::leave(const Value& task)
{
    // The index has to be read before the removal; afterwards the task has none and the next row
    // stands in its place.
    _claimed.free(_dailyList->collection()->indexOf(task));
    _dailyList->collection()->remove(task);
    // Adds the share at once so that the bar moves without waiting, for example from 30 to 40 for
    // a task worth 10. The answer below then replaces the sum.
    _activity += task["ActiveNum"].toInt();
    showActivity();
    // An answer that came meanwhile may have counted the task already, or not yet.
    ask(this, 11300, {}, [this](const Value& state) {
        // Takes just the activity from the answer. Calling showState would rebuild the list and
        // clear the marks of other rows that are still leaving.
        _activity = state["ActiveNum"].toInt();
        showActivity();
    });
}
