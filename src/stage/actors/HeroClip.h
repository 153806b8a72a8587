#pragma once

#include "data/HeroClass.h"
#include "platform/time/Timer.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/ActorState.h"
#include "stage/actors/ClipMini.h"

class RoleObj;

/// A fighter: hero, monster, boss or pet. A state machine of numbered actions, whose frames, motion, hits and spawns
/// come from the action tables. x and y are the top left corner of the frame. The foot is at `_px`, `_py` inside it. A
/// frame that faces left is mirrored at x.
/// Its jobs are in src/stage/actors: Actions, Stepping, Motion, HitReaction, Holds, Spawns, SkillTable.
class HeroClip : public ClipMini, public ActorState
{
public:
    static constexpr int JumpNum = 130;
    static constexpr int Town = 3010;     ///< the role of the town that is defended in the exp raid
    static constexpr int _maxTime = 1500; ///< ms for which a boss stays weak

    explicit HeroClip(std::vector<Ref<Texture>> textures, double fps = 12);
    using ActorState::_name;
    using ActorState::_scaleX;

    // Setting these also updates the HUD and the arena, and may use a potion
    int nowHp() const { return _nowHp; }
    void setNowHp(int hp);
    double nowMp() const { return _nowMp; }
    void setNowMp(double mp);

    // Place. setScaleX() multiplies the scale by the facing.
    void setScaleX(double scale) override;
    void setWidth(double width) override;
    void setHeight(double height) override;
    int side() const { return scaleX() > 0 ? 1 : -1; } ///< the side that it faces on the screen
    Point foot() const { return {x() + side() * _px, y() + _py}; }
    int _centerX() const { return int(foot().x); }
    void setCenterX(int x) { setX(x - side() * _px); }
    int _centerY() const { return int(y() + (_height >> 1)); }
    double groundY() const; ///< y of the present frame on the ground line
    bool isHero() const { return HeroClass::isHero(_roleId); }
    bool isOwn() const;          ///< the player's
    RoleObj* storedHero() const; ///< the player's hero behind it, as the HUD shows him; null for all others
    bool isTown() const { return _roleId == Town; }
    /// Whether it can act: not frozen, not locked, and time is running.
    bool mayAct() const { return _isCanAction && !_isNotAllowAction && !Clock::isGamePaused(); }
    bool isBigBoss() const { return _isBoss && _roleId >= 500; }
    std::string actionName(int action) const;
    Value skillRow(int action) const { return _skillInfos[actionName(action)]; }

    // Actions
    void changeAction(int action, int startFrame = 0);
    void changeAction2(int action); ///< for stories: without the rules of a fight
    void jump();
    void moveTo(int x);
    void moveToByAuto(int x);
    void playFrame(int frame);
    void changeDir();    ///< shows a new facing; the foot stays in its place
    void face(int side); ///< 1 right, -1 left
    void run(int side);  ///< turns and runs; does nothing if it already runs that way
    int heading() const; ///< the direction of its order: 1 right, -1 left, 0 none
    void goNextAction();
    bool isNotSkillAction(int action) const;
    bool isHaveSkill(int action) const { return skillRow(action).isRecord(); }
    bool isSpecialAction() const
    {
        return _roleId == HeroClass::Alchemist &&
               (_actionType == ActionType::Attack_31 || _actionType == ActionType::Attack_20);
    }
    double rechargeLeft(int action) const; ///< ms until the skill can be used again

    // Called in each frame of a battle
    void advance(double seconds) override; ///< does nothing while the fight is frozen
    void addGoNextEvent();
    void addLister();
    void removeLister();
    bool isStepping() const;
    void movieEnterFrame(Event& event);

    // Hits, locks and armour
    void attackObjAction();
    static void isNotBreak(HeroClip* target); ///< gives super armour to a target that can't be moved
    void changeNotBreak(int ms = 1000);
    void noStandTimer();
    void noActionTime(int ms); ///< locks it for so long
    void stopAction();         ///< ends the lock at once
    void downAction();         ///< after a hit: sets how long it is hurt or lies on the ground
    void halt();               ///< stops its frames and its motion
    void goOn();
    void freeze(); ///< halts it, and it can't act
    void unfreeze();
    void changeDizzy(int ms = 1000);
    void changeBossDiz(int ms = 1000);
    void changeBossWeak();
    void npcAIAction(HeroClip* target = nullptr);
    AIObj* selectObj(const HeroClip* target);
    void setArrowHiCount(const std::string& key) { ++_arrowHitObj[key]; }
    int getArrowHitCount(const std::string& key) const;
    void clearArrowHit(const std::string& key) { _arrowHitObj.erase(key); }

    // Skills and combos
    Value setSkillInfo(const Value& learned = {});
    void changeSkillInfo(int handsLv, int action);
    std::vector<Ref<Texture>> getDefineEff(const std::string& name) const;
    std::vector<Ref<Texture>> getPassSkillMov() const { return getDefineEff(_passiveSkillObj["EffPic"].toText()); }
    void clearAllSkill();

    // The pool
    HeroClip* changeHero(std::vector<Ref<Texture>> textures, double fps = 12);
    void recycle(); ///< may be called twice

    // Timers that go on while the fight is frozen
    Ref<Timer> _timer;            ///< for locks, the hurt pose and lying on the ground
    Ref<Timer> _notBreakTimer;    ///< super armour
    Ref<Timer> _changeBreakTimer; ///< how long it may be juggled
    Ref<Timer> _weekTimer;        ///< a boss's weakness
    Ref<Timer> _bossDizTimer;     ///< how long a boss was stunned

private:
    bool buildFrames(int action, int startFrame);
    void takeFrames(const Texture& atlas, bool timed, const ActionRow& first);
    /// Puts the foot back where it was before the frame changed. In town this moves the wrapper, not the clip.
    void anchor(Point before, int px, int py);
    void showSize(const ActionRow& row);
    void recharge(int action);

    bool stepFrames(double seconds);
    void enterFrame(const ActionRow& row);
    void endOfAction(bool entered); ///< `entered`: this step began a frame
    void continueChain();
    void finishAction();

    void hookTimers();
    void timerEvent();
    void floatTimerEvent();
    void bossWeakTimer();
    void bossDizTimer();

    bool _pooled = false;
};
