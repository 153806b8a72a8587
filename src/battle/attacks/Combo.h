#pragma once

#include "platform/time/Timer.h"

#include <functional>

class HeroClip;
class Battle;

namespace battle
{

/// Combos: partners join the leader for a special attack. Offers them, shows the button, and runs them.
class Combo
{
public:
    explicit Combo(Battle& battle) : _battle(battle) {}

    void start();    ///< called when the fight starts
    void showList(); ///< shows the button for the list of known combos
    void offerCombo(HeroClip& leader, int action);
    void firendSkill();
    void changeFirendButton(bool isEnabled, int roleId = 1);
    void partnerMoveEnded(HeroClip& partner);
    void end();   ///< ends the combo at once, for example because a partner was killed
    void letGo(); ///< lets the fight go on
    void reopen();
    void removeBlackBg();
    /// From the call until the last partner's last hit. Stays false if only the second partner has learned the combo.
    bool isUnderWay = false;

private:
    enum Readiness { Ready = 0, Locked = 4, Missing = -1 };
    /// The two partners in a row of `skillBatter`, and their places in the team.
    struct Partner {
        const char *role, *dir, *action;
        int position;
    };
    static constexpr Partner kFirst{"Auto_RoleId1", "Auto_Dir1", "Auto_Action1", 2};
    static constexpr Partner kSecond{"Auto_RoleId2", "Auto_Dir2", "Auto_Action2", 3};

    HeroClip* find(const Value& combo, const Partner& partner) const;
    Readiness readiness(const Value& combo, const Partner& partner);
    int getTeamNum() const;
    Value isCanBatter(const HeroClip& leader, int action);
    void startBatter();
    void nextBatter();
    void refuse(const Partner& partner);
    void changeParAction(const Partner& partner);
    void whenRead(std::function<void()> then);
    void movieComplete(HeroClip& partner, int action);
    void closeUpComplete(HeroClip& partner);
    void checkEnd();
    void addBlackBg();

    Battle& _battle;
    Ref<Timer> _showFriendTimer = make<Timer>(3s, 1); ///< hides an offer that the player hasn't taken
    Weak<HeroClip> _offeredTo;
    Value _combo;            ///< the last offer
    double _readyAt = 0;     ///< when the cooldown ends
    bool _isCalling = false; ///< the second partner is still to come, also after letGo()
    int _entering = 0;       ///< partners whose close-up is still shown; the fight stands still
    int _shownRole = 0;      ///< the hero on the button
};

} // namespace battle
