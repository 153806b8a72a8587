#pragma once

#include "childclass/DailyClass.h"
#include "data/Windows.h"
#include "windows/goals/ClaimedPlace.h"

class EffectMovie;

/// The daily tasks, and the chests that open when the player has done enough of them.
class Daily : public DailyClass
{
public:
    void openMoneyTree() override;
    void openVip() override;
    void gainReward(int chest) override;
    void closeWin() override;
    void dataReceive(int code, const Value& body) override;
    void refreshData() override;           ///< the first VIP level adds the buttons that finish a task for crystals
    void refreshDaily(const Value& tasks); ///< called with changed tasks after the controller has merged them

    // Called by the rows
    void finishNow(Node* pressed, const Value& task); ///< finishes a task for crystals
    void leave(const Value& task);                    ///< removes a task after its effect has ended

private:
    struct Chest {
        Value goods; ///< contains `ActiveNum`, the activity that it needs, and `IsReceive`
        Ref<EffectMovie> glow;
    };
    static constexpr int kChests = 4;

    void initialize() override;
    void addGlow(int chest);
    void showState(const Value& state);
    void showTasks();
    void act(const Value& task);
    void claim(const Value& task);
    void showActivity();
    void showBar(double activity);
    void showChest(int chest);
    bool isWaiting(int chest) const; ///< reached, and not opened yet

    std::array<Chest, kChests + 1> _chests; ///< counted from 1
    ClaimedPlace _claimed;
    int _activity = 0;
    Value _hurried;            ///< the id of the task that the player wants to finish for crystals
    double _shownActivity = 0; ///< the value that the bar shows while it moves
};

namespace Common
{
inline Slot<Daily> dailyWin;
}
void openDailyWindow();
