#pragma once

#include "platform/base/Pool.h"
#include "platform/base/Value.h"

class HeroClip;
class Texture;

/// A fighter in the arena, where one pair fights after the other.
struct ArenaRoleObj {
    bool IsDead = false;
    int Position = 0; ///< place in its owner's line-up; 1 fights now
    int Camps = 0;
    double NowHp = 0, MaxHp = 0, NowMp = 0, MaxMp = 0;
    int RoleId = 0, UseId = 0; ///< together they name the fighter
    double PosX = 0, PosY = 0; ///< where it waits for its turn
    int Lv = 0;
};

/// How much an actor hates an opponent. Grows with the damage that it takes from him.
class AIObj : public Object
{
public:
    static Ref<AIObj> getAIObject() { return Pool<AIObj>::take(); }
    void recycle() { Pool<AIObj>::give(this); }
    void reset()
    {
        _hate = 0;
        _target = nullptr;
    }

    int _hate = 0;
    Weak<HeroClip> _target;
};

/// The effects of the current attack on its victims.
struct SkillObj {
    int SkillId = 0;
    bool IsLockTarget = false;
    double Atk = 1, AtkPer = 1, MAtk = 1;
    int MinHit = 0;
    int HitFloat = 0, HitStand = 0, HitBack = 0, HitHeight = 0;
    bool IsHitDown = false, IsJudder = false;
    int HitLeft = 0, HitRight = 0; ///< reach behind and in front of the attacker
    double DizzyRate = 0;
    int DizzyTime = 0;
};

/// A hit that must still be shown by the HP bar of its target.
struct HitInfo {
    int Lv = 0;
    std::string Name;
    int OldHp = 0, NowHp = 0, MaxHp = 0;
    bool IsHitBoss = false;
    int RoleId = 0, RaidMoney = 0;
    std::string BuffPic;
};

/// The frames of an outfit, and their offset from the hero.
class FashionShowInfo : public Object
{
public:
    static Ref<FashionShowInfo> fromPool() { return Pool<FashionShowInfo>::take(); }
    void recycle() { Pool<FashionShowInfo>::give(this); }
    void reset()
    {
        textures.clear();
        offsetX = offsetY = 0;
    }

    std::vector<ForwardRef<Texture>> textures;
    double offsetX = 0, offsetY = 0;
};

/// A function with bound arguments.
class CallBackObject : public Object
{
public:
    using Function = std::function<void(const Value& args)>;

    explicit CallBackObject(Function callBack = {}, Value callBackArgs = {})
        : callBack(std::move(callBack)), callBackArgs(std::move(callBackArgs))
    {
    }
    /// Calls the function with the bound arguments, followed by these.
    void apply(std::initializer_list<Value> more = {}) const
    {
        auto args = callBackArgs.isList() ? callBackArgs.copy() : Value::list();
        for (const Value& argument : more) args.push(argument);
        if (auto call = callBack) call(args);
    }

    Function callBack;
    Value callBackArgs;
};
