#pragma once

#include "platform/time/Timer.h"

#include <functional>

class HeroClip;
class Battle;

namespace battle
{

/// Partners step in beside the leader: the offer and its button, who is ready, the entry behind the dark, the end.
class Combo
{
public:
    explicit Combo(Battle& battle) : _battle(battle) {}

    void start();    ///< of the fight
    void showList(); ///< the button of the combos that are known
    void offerCombo(HeroClip& leader, int action);
    void firendSkill();
    void changeFirendButton(bool isEnabled, int roleId = 1);
    void partnerMoveEnded(HeroClip& partner);
    void end();   ///< at once: one of them has been killed
    void letGo(); ///< of the fight that stands still for it
    void reopen();
    void removeBlackBg();
    bool isComboSkill = false; ///< from the call to the last partner's last blow

private:
    enum Readiness { Ready = 0, Locked = 4, Missing = -1 };
    /// The two partners of a row of `skillBatter` and the places where they stand in the line-up.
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
    Ref<Timer> _showFriendTimer = make<Timer>(3s, 1); ///< takes back an offer that nobody took
    Weak<HeroClip> _offeredTo;
    Value _combo; ///< the row that was offered last
    Delayed _lock;
    bool _isInBatterCd = false;
    bool _isCalling = false; ///< the second partner is still to come
    int _entering = 0;       ///< partners whose close-up has not ended: the fight stands still
    int _shownRole = 0;      ///< on the button
};

} // namespace battle
