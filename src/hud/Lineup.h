#pragma once

#include "platform/base/Value.h"

class MainUIWin;

namespace hud
{

/// Which heroes fight. Some fights change the player's team, or the values of his heroes, and restore them afterwards.
class Lineup
{
public:
    explicit Lineup(MainUIWin& hud) : _hud(hud) {}

    void backUpTeam();
    bool isSwapped() const { return !_oldArrBattle.empty(); }
    void changeIsBattle(int roleId, bool needBackUp = true); ///< this hero fights alone
    void changeTeamInfo(const std::vector<int>& roleIds);    ///< at most three; the first one is the leader
    void changeBattleReset();
    void changeLeader(int newRoleId, int oldRoleId);
    void changePartner(int leaderRoleId, int leavingRoleId);

    void backUpAllRole();
    void refreshTempData(const Value& fighter);
    void reSetAllRole();

private:
    struct Place {
        int RoleId, Position;
        bool IsHead;
    };
    MainUIWin& _hud;
    std::vector<Place> _oldArrBattle; ///< the player's own team while another one is set
};

} // namespace hud
