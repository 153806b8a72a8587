#pragma once

#include "childclass/RankClass.h"
#include "data/Windows.h"

/// The rankings by power and by level, with the player's own place.
class Rank : public RankClass
{
public:
    void showPowerRank() override;
    void showLvrank() override;

private:
    void initialize() override;
    void showBoard(bool byPower);

    Value _receiveData;
};

namespace Common
{
inline Slot<Rank> rankWin;
}
void openRankWindow();
