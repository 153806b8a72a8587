#pragma once

#include "childclass/DailyClass.h"
#include "data/Windows.h"

class EffectMovie;

/// The tasks of the day, and the chests that their activity opens.
class Daily : public DailyClass
{
public:
    void openMoneyTree() override;
    void openVip() override;
    void gainReward(int chest) override;
    void closeWin() override;
    void dataReceive(int code, const Value& body) override;
    void refreshData() override;           ///< the first VIP level finishes tasks for crystals
    void refreshDaily(const Value& tasks); ///< pushed ones, after the controller has merged them

    // For the rows
    void finishNow(Node* pressed, const Value& task); ///< for crystals
    void leave(const Value& task);                    ///< its farewell is over

private:
    struct Chest {
        Value goods; ///< with `ActiveNum`, which it needs, and `IsReceive`
        Ref<EffectMovie> glow;
    };
    static constexpr int kChests = 4;

    void initialize() override;
    void addGlow(int chest);
    void showState(const Value& state);
    void showTasks();
    void act(const Value& task);
    void showActivity();
    void showBar(double activity);
    void showChest(int chest);
    bool isWaiting(int chest) const; ///< reached, and not opened yet

    std::array<Chest, kChests + 1> _chests; ///< from 1 on
    int _activity = 0;
    double _shownActivity = 0; ///< by the bar, which follows
};

namespace Common
{
inline Slot<Daily> dailyWin;
}
void openDailyWindow();
