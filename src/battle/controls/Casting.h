#pragma once

class HeroClip;
class TouchEvent;
struct Touch;
class Battle;

namespace battle
{

/// Starts the leader's attacks and skills when the player presses something, and pays for all skills.
class Casting
{
public:
    explicit Casting(Battle& battle) : _battle(battle) {}

    void listenToTouches(bool on) { _listens = on; }
    void touchEvent(const TouchEvent& event);
    void aim(HeroClip& mage) const;
    void chooseTarget(bool left);
    void doAttackAction();
    void doDownSkillAction(HeroClip* army, int action, bool isUsMp = true);
    void doUpSkillAction(HeroClip* army, int action, bool isUsMp = true);
    bool useMp(HeroClip* army, int action, bool isDecMp = false);
    void recoverHpMp(int roleId);

private:
    bool isOnSkill(const Touch& touch) const;
    void touchPotions(const TouchEvent& event);
    void touchButtons(const TouchEvent& event, HeroClip& leader);
    void play(HeroClip& army, int action, bool isUsMp);

    Battle& _battle;
    bool _listens = false;
    int _beforAction = 0; ///< the last action that cost MP; using it again is free until another one costs MP
};

} // namespace battle
