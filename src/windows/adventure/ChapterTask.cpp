/*
 * Turns the data of an objective into the text that the player sees. create() picks the class by
 * type; setTaskInfo() stores the data and starts it, and from then on each change goes out as an
 * UPDATE_INFO event. A listener must therefore be added before setTaskInfo(), or it misses the
 * first text.
 */
#include "windows/adventure/ChapterTask.h"

#include "data/Format.h"

#include <algorithm>

constexpr const char* SUCCESS_STYLE = "\n<font color='#00FF00'>已达成</font>";
constexpr const char* FAIL_STYLE = "\n<font color='#FE0000'>未达成</font>";

static const char* verdict(bool isReached) { return isReached ? SUCCESS_STYLE : FAIL_STYLE; }

/// The objective, and below it a line with the current value.
static std::string with(const Value& task, const Value& value)
{
    return task["Info"].toText() + "\n" + strReplace(task["Des"].toText(), value);
}

Ref<ChapterDataAbstract> ChapterDataAbstract::create(int type)
{
    using namespace ChapterTaskType;
    switch (type) {
    case TYPE_100:
    case TYPE_103:
        return make<CTaskNormal>();
    case TYPE_101:
        return make<CTaskCountdown>();
    case TYPE_102:
        return make<CTaskHitCount>();
    case TYPE_200:
        return make<CTaskBabel>();
    default:
        return nullptr;
    }
}

void ChapterDataAbstract::setTaskInfo(const Value& taskInfo)
{
    _taskInfo = taskInfo;
    initialize();
}

void CTaskNormal::initialize() { update(_taskInfo["Info"].toText() + verdict(_taskInfo["IsOk"].toBool())); }

void CTaskCountdown::initialize()
{
    // The end is kept as a point in time, so late or missed ticks don't lengthen the countdown.
    _endSecond = int(Clock::now() / 1000 + _taskInfo["NeedNum"].toInt());
    _timer = every(this, 1s, [this] { tick(); });
    // Shows the full time at once instead of after the first second.
    tick();
}

void CTaskCountdown::tick()
{
    int left = std::max(int(_endSecond - Clock::now() / 1000), 0);
    std::string text = with(_taskInfo, converSecondToMinString(left));
    if (!left) cancel(_timer);
    update(left ? text : text + SUCCESS_STYLE);
}

void CTaskHitCount::submitHitCount(int count)
{
    // Lower counts are ignored. As _best starts at -1, the 0 from initialize() gets through and
    // shows the first text.
    if (_best > count) return;
    _best = count;
    update(with(_taskInfo, _best) + verdict(_best >= _taskInfo["NeedNum"].toInt()));
}

void CTaskBabel::initialize()
{
    constexpr int kGemFloor = 5; ///< every fifth floor
    // Floor 13 gives 13 % 5 = 3, so 2 floors remain; floor 15 gives 0 and is itself a gem floor.
    int floor = _taskInfo["nowLayer"].toInt(), above = floor % kGemFloor;
    update(above ? strReplace("第{0}层\n距离宝石层还有{1}关", floor, kGemFloor - above) : "宝石层\n击杀BOSS可获得宝石");
}
