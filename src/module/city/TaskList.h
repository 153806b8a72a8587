#pragma once

#include "platform/base/Value.h"

class City;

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
    void getFinishTask(int status);
    void clickTask(const Value& task);
    void chooseTaskByNew();
    void chooseTaskByOther();

    void talkBtChange(); ///< each frame
    void talkToNpc();

private:
    [[maybe_unused]] City& _city;
};

} // namespace city
