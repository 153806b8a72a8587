#pragma once

#include "data/Records.h"
#include "stage/actors/FrameSteps.h"

#include <limits>
#include <map>

class HeroClip;
class SkillClip;

/// The state of an actor. All of it is reset when the actor goes back to its pool.
/// Other actors are referred to weakly: they become null when they leave the scene.
struct ActorState : FrameSteps {
    // Identity, set by the scene
    int _id = 0;     ///< army id, unique in a battle
    int _userId = 0; ///< 0 for monsters, -1 for the story's actors
    int _roleId = 0; ///< 1 to 5 hero classes, 500 and up bosses, 701 to 705 pets
    std::string _name;
    int _lv = 0, _camps = 0;
    int _position = 0;   ///< in the team, see TeamPlace
    int _armySortId = 0; ///< 0 for heroes
    bool _isLeader = false, _isBoss = false, _isNpc = false, _isPet = false, _isHire = false;
    bool _isLooker = false; ///< waits at the side of the arena
    int _petSortId = 0, _buildSortId = 0;
    bool _isTaught = false;   ///< a lesson moves it, not the AI
    std::string _resName;     ///< the key of its atlas in the actor layer
    std::string _skillResKey; ///< the effect atlas of ordinary monsters
    Value _goodList;          ///< what it drops
    int _haveGameMoney = 0, _haveExp = 0;
    std::string _buffPic;
    double HitNum = 0; ///< the HP that a town trap takes each time

    // What it can do
    int maxHp = 0, maxMp = 0;
    int _atk = 0, _mAtk = 0;
    int _oldAtk = 0, _oldMAtk = 0; ///< the same without the bonus of an orb; 0 while there is none
    int _atkType = 0;              ///< 2: its blows are magic
    double _crit = std::numeric_limits<double>::quiet_NaN();
    int _def = 0, _mDef = 0;
    double _defPer = 0, _mDefPer = 0; ///< added while a skill plays
    int _hitRecover = 0;              ///< ms by which it recovers sooner from a hit
    int _weight = 0;                  ///< below 1: nothing can throw, push or pull it
    double _roleSpeed = 6;            ///< px for each 1/60 s; with 0 it can't act at all
    double _slideSpeed = 5;           ///< px that a player's hero steps forward with each blow
    int _aiSort = 0;
    int _atkTrend = 0;           ///< the closer to 12, the less it pauses between attacks
    int _area = 0, _atkArea = 0; ///< px in which it notices foes, and in which it can strike them
    int _skillRate = 0;          ///< percent; how likely a pet casts its skill
    int _searchTimeNum = -59;    ///< counts the frames until it looks for a target again
    Weak<HeroClip> _target;
    std::vector<Weak<HeroClip>> _targets;            ///< of a pet's skill that hits everybody
    std::vector<Ref<AIObj>> _targetObjArr;           ///< how much it hates each enemy
    int _changeWinCount = 0, _changeWinMaxCount = 0; ///< beside the arena: cheers so far, and until it rests
    double _vSpeed = 0;                              ///< px for each frame, while a skill pulls it

    // Facing and pose
    int _scaleX = 1;      ///< 1 right, -1 left; visible when the size is set next
    int _hitDir = 0;      ///< where it pushes those it hits
    int _px = 0, _py = 0; ///< the foot point inside the shown frame
    int _width = 0, _height = 0;
    /// The size for which the foot was last put in place; 0 repeats that with the next frame.
    int _oldWidth = 0, _oldHeight = 0;
    double _distaneY = 0; ///< the height at which it hovers
    int _order = 1;       ///< what it is to do next: an action or a direction, see Order
    int _autoMoveX = 0;   ///< where it walks by itself; 0: nowhere

    // Motion. A hit throws it up (floating) or pushes it (backing); it jumps by itself. Each movement begins
    // with a strength, divided by the weight, and slows down with time.
    int _moveX = 0;      ///< how fast the present frame of its attack moves it
    int _noMoveTime = 0; ///< ms for which a hit stops it
    bool _isFloating = false;
    int _floating = 0;
    double _floatTimeNum = 0;
    int _floatNum = 0; ///< frames in the air; it hangs during the first ones
    bool _isJumping = false;
    int _jumping = 0;
    double _jumpTimeNum = 0;
    bool _isJumpAtkYet = false; ///< it has begun its one attack of this jump
    bool _isBacking = false;
    int _backing = 0, _backTimeNum = 0;
    int _backingDir = 0;     ///< 1 until the push is used up, then 0
    int _backDir = 0;        ///< where it is pushed: 1 right, -1 left
    bool _isAir = false;     ///< its action belongs in the air, so that it falls afterwards
    bool _isAirKick = false; ///< the assassin's flying kick has hit, and ends with another action

    // The action
    int _actionType = 0;
    int _backAction = 1;        ///< what follows when it ends
    int _oldWaitActionType = 1; ///< how it stood last: Wait or Wait2
    const ActionRows* _actionList = nullptr;
    int _nowActionAllFrame = 0;       ///< frames since it began
    bool _isGoNextAction = false;     ///< the next blow of the chain follows
    bool _isHaveReadyOrder = false;   ///< the warrior's follow-up waits in `_backArr`
    std::vector<int> _backArr;        ///< follow-ups that wait for the end of the action
    int _skillMaxNum = 0;             ///< how often the skill was pressed again while it plays
    bool _isCast = false;             ///< by the player's leader: its cooldown starts when it ends
    std::map<int, double> _recharges; ///< of skills, by action: when each cooldown ends
    bool _isNeedChange = false;       ///< it is channelling a skill, and can't change its action
    bool _isCanAction = true;         ///< false: it is frozen
    static constexpr int NoAction = -10;
    int _beforAction = NoAction; ///< for archers: the action that a projectile has interrupted

    // Hits
    SkillObj _skillObj;
    bool _isHiting = false;                 ///< the present frame has hit somebody, and won't hit again
    std::vector<Weak<HeroClip>> _atkObjArr; ///< those it has hit, until they react
    std::string _atkEffect, _atkEffectSound;
    double _atkEffectAngle = 0;
    bool _isNotBreak = false; ///< super armour: hits hurt it, but don't interrupt it
    /// Locked: it can't act. There are four reasons; the first one that ends unlocks it, whatever the others say:
    /// - it is hurt, stunned, pulled or pausing, until `_timer` ends and it has landed (Holds, Motion); the end of a
    ///   warrior's pull unlocks all his enemies (Hits::reSetPos)
    /// - it is frozen: freeze(), unfreeze(). A hit that breaks the ice ends the lock; `_isCanAction` still stops it
    /// - a lesson holds it: setHeld() in battle/kinds/Lessons, with `_isTaught`
    /// - it waits for its bout: setWaiting() in battle/kinds/Duel, with `_isLooker`
    bool _isNotAllowAction = false;
    bool _isDizzy = false; ///< stunned
    bool _isDead = false;
    int _standTime = 0;    ///< ms for which the hit holds it
    bool _isWeak = false;  ///< a big boss that has just used a skill: a blow stuns it
    int _bossDizCount = 0; ///< how long it has been stunned, in ticks of its timer

    // Skills, effects and combos
    Value _skillInfos; ///< "3_12" -> row
    Value _passiveSkillObj;
    bool _isAddMp = false; ///< its next blow that hits gives MP
    std::vector<Ref<SkillClip>> _skillArr;
    Ref<SkillClip> _skillEffect;
    int _bindEffectX = 0, _bindEffectY = 0;
    std::map<std::string, int> _arrowHitObj;  ///< how often each volley has hit it
    Value _batterSkill = Value::list();       ///< the combos that its class can begin
    Value _batteSkillInfo = Value::list();    ///< those it has learned
    Value _batterSkillRole = Value::record(); ///< the classes that join in
    bool _isInCombo = false;

protected:
    int _nowHp = 0;
    double _nowMp = std::numeric_limits<double>::quiet_NaN();
};
