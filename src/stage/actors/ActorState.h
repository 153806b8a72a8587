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
    int _lv = 0, _camps = 0, _position = 0;
    int _armySortId = 0; ///< 0 for heroes
    bool _isLeader = false, _isBoss = false, _isNpc = false, _isPet = false, _isHire = false;
    bool _isLooker = false; ///< waits at the side of the arena
    int _petSortId = 0, _buildSortId = 0;
    bool _isTaught = false;   ///< a lesson moves it, not the AI
    std::string _resName;     ///< the key of its atlas in the actor layer
    std::string _skillResKey; ///< the effect atlas of ordinary monsters
    Value _goodList;
    int _haveGameMoney = 0, _haveExp = 0;
    std::string _buffPic;
    double HitNum = 0; ///< the HP that a town trap takes each time

    // What it can do
    int maxHp = 0, maxMp = 0;
    int _atk = 0, _mAtk = 0, _oldAtk = 0, _oldMAtk = 0, _atkType = 0;
    double _crit = std::numeric_limits<double>::quiet_NaN();
    int _def = 0, _mDef = 0;
    double _defPer = 0, _mDefPer = 0; ///< added while a skill plays
    int _hitRecover = 0;
    int _weight = 0;
    double _roleSpeed = 6; ///< px for each 1/60 s; with 0 it can't act at all
    double _slideSpeed = 5;
    int _aiSort = 0, _atkTrend = 0, _area = 0, _atkArea = 0;
    int _skillRate = 0, _searchTimeNum = -59;
    Weak<HeroClip> _target;
    std::vector<Weak<HeroClip>> _targets;
    std::vector<Ref<AIObj>> _targetObjArr; ///< how much it hates each enemy
    int _changeWinCount = 0, _changeWinMaxCount = 0;
    double _vSpeed = 0;

    // Facing and pose
    int _scaleX = 1; ///< 1 right, -1 left; visible when the size is set next
    int _hitDir = 0;
    int _px = 0, _py = 0; ///< the foot point inside the shown frame
    int _width = 0, _height = 0;
    /// The size for which the foot was last put in place; 0 repeats that with the next frame.
    int _oldWidth = 0, _oldHeight = 0;
    double _distaneY = 0; ///< the height at which it hovers
    int _order = 1;
    int _autoMoveX = 0;

    // Motion
    int _moveX = 0, _noMoveTime = 0;
    bool _isFloating = false;
    int _floating = 0;
    double _floatTimeNum = 0;
    int _floatNum = 0;
    bool _isJumping = false;
    int _jumping = 0;
    double _jumpTimeNum = 0;
    bool _isJumpAtkYet = false;
    bool _isBacking = false;
    int _backing = 0, _backingDir = 0, _backTimeNum = 0, _backDir = 0;
    bool _isAir = false, _isAirKick = false;

    // The action
    int _actionType = 0, _backAction = 1, _oldWaitActionType = 1;
    const ActionRows* _actionList = nullptr;
    int _nowActionAllFrame = 0;
    bool _isGoNextAction = false;
    bool _isHaveReadyOrder = false;
    std::vector<int> _backArr; ///< follow-ups that wait for the end of the action
    int _skillMaxNum = 0;
    bool _isCast = false;             ///< by the player's leader: its cooldown starts when it ends
    std::map<int, double> _recharges; ///< of skills, by action: when each cooldown ends
    bool _isNeedChange = false;       ///< it is channelling a skill, and can't change its action
    bool _isCanAction = true;         ///< false: it is frozen
    static constexpr int NoAction = -10;
    int _beforAction = NoAction; ///< for archers: the action that a projectile has interrupted

    // Hits
    SkillObj _skillObj;
    bool _isHiting = false;
    std::vector<Weak<HeroClip>> _atkObjArr;
    std::string _atkEffect, _atkEffectSound;
    double _atkEffectAngle = 0;
    bool _isNotBreak = false, _isNotAllowAction = false, _isDizzy = false, _isDead = false;
    int _standTime = 0;
    bool _isWeak = false;
    int _bossDizCount = 0;

    // Skills, effects and combos
    Value _skillInfos; ///< "3_12" -> row
    Value _passiveSkillObj;
    bool _isAddMp = false;
    std::vector<Ref<SkillClip>> _skillArr;
    Ref<SkillClip> _skillEffect;
    int _bindEffectX = 0, _bindEffectY = 0;
    std::map<std::string, int> _arrowHitObj;
    Value _batterSkill = Value::list(), _batteSkillInfo = Value::list(), _batterSkillRole = Value::record();
    bool _isInCombo = false;

protected:
    int _nowHp = 0;
    double _nowMp = std::numeric_limits<double>::quiet_NaN();
};
