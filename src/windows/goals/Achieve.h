/*
 * Declares the window that lists achievements under two tabs, with a row built for each record and
 * its button handled here.
 */
#pragma once

#include "childclass/AchieveClass.h"
#include "data/Windows.h"
#include "windows/goals/ClaimedPlace.h"

/// Achievements that are open, and those whose reward was taken.
class Achieve : public AchieveClass
{
public:
    void getAchieveListBySortId(int sortId) override;
    void addMoney() override;
    void addGameMoney() override;
    void dataReceive(int code, const Value& body) override;

private:
    enum Tab { Open = 1, Claimed = 2 };

    void initialize() override;
    void showOpen(const Value& entries);
    void showClaimed(const Value& ids);
    Node* addRow(const Value& achievement);
    void act(Node* row, const Value& achievement);
    void take(Node* row, const Value& achievement);
    Container* reachedRow() const;

    // Starts at 0, which matches neither value of Tab, so no tab counts as chosen yet.
    int _tab = 0;
    ClaimedPlace _claimed;
};

namespace Common
{
inline Slot<Achieve> achieveWin;
}
void openAchieveWindow();
