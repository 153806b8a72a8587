#pragma once

#include "childclass/TowerClass.h"
#include "data/Windows.h"
#include "windows/adventure/RowFeed.h"
#include "windows/adventure/TeamPicker.h"
#include "windows/adventure/tower/TowerLadder.h"

/// The tower: a fight on each floor, and sweeps through floors that were cleared before.
class Tower : public TowerClass
{
public:
    void dataReceive(int code, const Value& body) override;

    void openFightHeroBox();
    void selectRole(int roleId) override { _team.pick(roleId); }
    void delHero(int place) override { _team.takeOut(place); }
    void closeChooseWin() override;
    void fightTower() override;

    void fastSweepTower() override;
    void gotoSweepTower() override;
    void closeMinWin() override;
    void closeSweepReport() override;
    void fightTowerAgain() override;
    void buyFightNum() override;

    /// The last record from the server. `MaxLayer` is the next floor to fight.
    Value _towerVo;

private:
    void initialize() override;
    void show(const Value& tower);
    void showFloor(int floor);
    void touched(int floor);
    void selectTeam();
    void start(int battleId, const std::vector<int>& team);
    void report(const Value& rows);
    void buyReset(bool asksPrice);

    TeamPicker _team;
    Ref<TowerLadder> _ladder;
    RowFeed _sweepRows;
    int _floor = 0; ///< the floor shown
    bool _isFinished = false;
};

namespace Common
{
inline Slot<Tower> towerWin;
}
void openTowerWindow();
