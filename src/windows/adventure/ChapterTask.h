#pragma once

#include "platform/event/Event.h"
#include "platform/time/Timer.h"

/// The kinds of objectives. The limits of elite stages use the same numbers.
namespace ChapterTaskType
{
enum : int {
    TYPE_100 = 100, ///< limit: the leader's class
    TYPE_101,       ///< survive
    TYPE_102,       ///< the longest combo
    TYPE_103,
    TYPE_104,       ///< limit: potions that can't be used
    TYPE_105,       ///< limit: the largest share of HP
    TYPE_107 = 107, ///< limit: no male heroes
    TYPE_108,       ///< limit: no female heroes
    TYPE_200 = 200, ///< a floor of the tower
};
}

/// Follows one objective. Event: UPDATE_INFO (data: the text to show) at the start and at each change.
class ChapterDataAbstract : public Dispatcher
{
public:
    static constexpr const char* UPDATE_INFO = "updateInfo";

    /// Null for limits and unknown types.
    static Ref<ChapterDataAbstract> create(int type);

    const Value& taskInfo() const { return _taskInfo; }
    void setTaskInfo(const Value& taskInfo);

protected:
    virtual void initialize() = 0;
    /// Shows the server's text, below it the current value, and whether the objective is met.
    void update(const std::string& text) { dispatch(UPDATE_INFO, text); }

    Value _taskInfo;
};

class CTaskNormal : public ChapterDataAbstract
{
    void initialize() override;
};

class CTaskCountdown : public ChapterDataAbstract
{
    void initialize() override;
    void tick();

    int _endSecond = 0;
    Delayed _timer;
};

class CTaskHitCount : public ChapterDataAbstract
{
public:
    void submitHitCount(int count);

private:
    void initialize() override { submitHitCount(0); }

    int _best = -1;
};

class CTaskBabel : public ChapterDataAbstract
{
    void initialize() override;
};
