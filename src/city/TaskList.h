#pragma once

#include "platform/display/Clip.h"
#include "platform/time/Timer.h"

class City;
class Hero;

namespace city
{

/// The player's tasks and where each leads; the button for whoever stands near.
class TaskList
{
public:
    explicit TaskList(City& city) : _city(city) {}

    void start(); ///< takes choices
    void stop();
    void getTaskList(const Value& tasks);
    void refreshTaskList(const Value& changes);
    void clickTask(const Value& task);
    void chooseTaskByNew(); ///< the first one, as soon as there is one
    void chooseTaskByOther();
    Value firstTask() const; ///< absent when there is none

    // The finger that points at the first task
    void initFinger();
    void showFinger();
    void hideFinger();
    void releaseFinger();

    void talkBtChange(); ///< each frame
    void talkToNpc();

private:
    bool addTask(const Value& task);
    void chooseTask();
    void leadTo(const Value& task);
    void walkTo(const Value& task);
    void showWalk(bool isShow);
    void pointAt(const Value& task);
    int distance(const Hero& hero) const;
    int talkState(const Hero& hero) const;

    City& _city;
    std::shared_ptr<Listener> _choices;
    Delayed _retry;
    Ref<Clip> _clickMov, _moveEffect;
    int _buttonState = 0;
};

} // namespace city
