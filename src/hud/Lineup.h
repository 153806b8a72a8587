#pragma once

#include "platform/base/Value.h"

class MainUIWin;

namespace hud
{

/// Who fights. A fight with a team of its own swaps the player's line-up, or the very strength of his heroes, and
/// brings it back afterwards.
class Lineup
{
public:
    explicit Lineup(MainUIWin& hud) : _hud(hud) {}

    void backUpTeam();
    bool isSwapped() const { return !_oldArrBattle.empty(); }
    void changeIsBattle(int roleId, bool needBackUp = true); ///< fights alone
    void changeTeamInfo(const std::vector<int>& roleIds);    ///< three at most, the leader first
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
    std::vector<Place> _oldArrBattle; ///< the player's own line-up during a swap
};

} // namespace hud
