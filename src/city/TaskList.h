#pragma once

#include "platform/display/Clip.h"
#include "platform/time/Timer.h"

class City;
class Hero;

namespace city
{

/// The player's tasks, and where each of them leads.
class TaskList
{
public:
    explicit TaskList(City& city) : _city(city) {}

    void start(); ///< reacts to the player's choices
    void stop();
    bool getTaskList(const Value& tasks); ///< returns whether the main story has another task than before
    void refreshTaskList(const Value& changes);
    void clickTask(const Value& task);
    void endWalk();         ///< called every frame: hides the sign when the leader has arrived or the player steers him
    void chooseTaskByNew(); ///< chooses the first task as soon as there is one
    bool chooseTaskByOther(); ///< chooses the task beside the main story; false if there is none
    Value firstTask() const;  ///< absent if there is none
    int storyRow() const;     ///< of the main story's task, which may be below newer ones; -1 if there is none

    // The finger that points to the first task
    void initFinger();
    void showFinger();
    void liftStory();    ///< moves the main story's task above newer ones; the guide speaks of it
    void pointAtStory(); ///< it points to the first task of the main story instead
    void hideFinger();
    void releaseFinger();

private:
    int storyTask() const; ///< TaskId of the main story's task; 0 if there is none
    bool addTask(const Value& task);
    void chooseTask();
    void leadTo(const Value& task);
    void walkTo(const Value& task);
    void showWalk(bool isShow);
    void pointAt(const Value& task);

    City& _city;
    std::shared_ptr<Listener> _choices;
    Delayed _retry;
    Ref<Clip> _clickMov, _moveEffect;
};

} // namespace city
