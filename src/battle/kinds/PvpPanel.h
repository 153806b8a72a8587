#pragma once

#include "data/Records.h"
#include "platform/display/Image.h"

class Battle;

namespace battle
{

/// The panel above a duel: both teams, their HP, and who is fighting, waiting or dead.
class PvpPanel
{
public:
    explicit PvpPanel(Battle& battle) : _battle(battle) {}

    void initPvpBox();
    void setPlayerName(const std::string& name) { _playerNameStr = name; }
    void clear() { arenaRoleList.clear(); }
    void addRoleObj(const HeroClip& army);
    void changePos(const HeroClip& army, int position);
    void changeDead(int roleId, int userId);
    void changeRoleInfo();
    void setHp(int roleId, int userId, int value) { set(&ArenaRoleObj::NowHp, roleId, userId, value); }
    void setMp(int roleId, int userId, int value) { set(&ArenaRoleObj::NowMp, roleId, userId, value); }
    void changeSp();
    void useSp();
    ArenaRoleObj* find(int roleId, int userId);

private:
    void set(double ArenaRoleObj::*value, int roleId, int userId, int now);
    void changeHpMp();
    void initArenaSpBg();
    bool isShown() const;

    Battle& _battle;
    std::vector<ArenaRoleObj> arenaRoleList; ///< the player's side first
    std::string _playerNameStr;
};

} // namespace battle
