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
    /// Called every frame. Decides whether the list shows the finger, and until when the sign for walking.
    void showSigns();
    void chooseTaskByNew();   ///< chooses the first task as soon as there is one
    bool chooseTaskByOther(); ///< chooses the task beside the main story; false if there is none
    Value firstTask() const;  ///< absent if there is none
    int storyRow() const;     ///< of the main story's task, which may be below newer ones; -1 if there is none

    // The finger that points to the first task
    void initFinger();
    void pointAtStory(); ///< until the player chooses a task, it points to the main story's instead
    void releaseFinger();

private:
    int rowOf(const char* key, int value) const;
    int taughtRow() const;
    void lift(int row);    ///< moves a task to the top
    int storyTask() const; ///< TaskId of the main story's task; 0 if there is none
    bool addTask(const Value& task);
    void chooseTask();
    void leadTo(const Value& task);
    void walkTo(const Value& task);
    void showWalk(bool isShow);
    int fingerRow() const;
    bool isFree() const;
    bool placeFinger(int row);
    void markTask();

    City& _city;
    std::shared_ptr<Listener> _choices;
    Delayed _retry;
    Ref<Clip> _clickMov, _moveEffect;
    bool _isStorySought = false; ///< the player has asked where the main story goes on
};

} // namespace city
