#pragma once

#include "childclass/EmployClass.h"
#include "data/Windows.h"
#include "kit/Rows.h"
#include "windows/social/employ/Fighters.h"

#include <set>

/// Here the player chooses heroes for a fight: his own, and one that he hires from another player for gold.
class Employ : public EmployClass
{
public:
    static constexpr int NORMAL = 0;  ///< up to three heroes, for a daily dungeon
    static constexpr int SPECIAL = 1; ///< one hero, for a checkpoint of another guild

    Employ(int state, int checkPointId);
    /// Sets the opponent's name for the panel above the fight.
    void setPlayerName(const std::string& name) { _playerNameStr = name; }

private:
    enum Tab { Own, Hired };

    void initialize() override;
    void closeMinWin() override { closeWin(); }
    void heroLabe() override { showTab(Own); }
    void mercenaryLabel() override { showTab(Hired); }
    void showTab(Tab tab);

    // Available heroes
    void showHires(const Value& offers);
    void showStates(const Value& states);
    void keepOnly(const Value& hiredBefore);
    bool mayPropose() const { return !_isProposed && _fighters.empty(); }

    // Chosen heroes
    void standAsInTown();
    void chooseMyRole(int role) override;
    void chooseEmploy(const Value& offer);
    void deleteEmploy(int slot) override;
    int placeOf(int slot) const { return _state == SPECIAL ? 0 : slot - 1; }
    void refresh();
    void showSlots();
    void showChangeMyTeam();
    void markHires();

    void endEmploy() override;
    void startRaid();
    void attack();
    void startBattle(const Value& battleId);

    int _state, _checkPointId;
    std::string _playerNameStr;
    Fighters _fighters;
    std::set<int> _fallen;    ///< classes of the player's heroes who can't fight here any more
    bool _isProposed = false; ///< a hero is chosen for the player once, and not again after a reconnect
    Tabs _tabs;
};

namespace Common
{
inline Slot<Employ> employWin;
}
void openEmployWindow(int state = 0, int checkPointId = 0);
