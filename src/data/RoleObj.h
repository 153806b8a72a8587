#pragma once

#include "platform/base/Value.h"

/// The data of a hero, with the names that the server uses.
struct RoleFields {
    int Index = 0; ///< place in the marching order; 1 = leader
    int Id = 0;
    int RoleId = 0; ///< hero class 1 to 5
    int FashionId = 0;
    std::string RoleName, Name;
    int Power = 0, SkillPower = 0, EquipPower = 0;
    int Lv = 0;
    std::string Pic;
    bool IsHead = false; ///< the leader
    bool IsDead = false;
    int Position = 0;    ///< place in the line-up; 0 = not in it
    bool isTemp = false; ///< lent for one fight to a player who has no hero of this class
    int ScaleX = 0;      ///< 1 = facing right, -1 = left
    int MapX = 0, MapY = 0;
    int MaxExp = 0;
    int MaxHp = 0, MaxMp = 0, Atk = 0, MAtk = 0, Def = 0, MDef = 0, Crit = 0;
    int BuffHp = 0, BuffMp = 0, BuffAtk = 0, BuffDef = 0, BuffMAtk = 0, BuffMDef = 0, BuffCrit = 0;
    int EquipHp = 0, EquipMp = 0, EquipAtk = 0, EquipDef = 0, EquipMAtk = 0, EquipMDef = 0, EquipCrit = 0;
    int FashionAtk = 0, FashionCrit = 0, FashionDef = 0, FashionHp = 0, FashionMAtk = 0, FashionMDef = 0, FashionMp = 0;
    int PassveAddHp = 0, PassveAddMp = 0; ///< set by the battle
    bool isRecover = true;                ///< regenerates in town
    Value BuffList = Value::list();

protected:
    double _nowHp = 0; ///< without the factor for duels
    int _nowMp = 0, _nowExp = 0;
};

/// One of the player's heroes.
class RoleObj : public Object, public RoleFields
{
public:
    RoleObj() = default;
    RoleObj(const RoleObj& other) : Object(), RoleFields(other) {}

    // The setters limit the current values to their maxima.
    int NowHp() const;
    int NowMp() const { return _nowMp; }
    int NowExp() const { return _nowExp; }
    void setNowHp(double value);
    void setNowMp(double value);
    void setNowExp(double value);

    // Totals, including the bonuses of the whole team
    int AllAtk() const;
    int AllMAtk() const;
    int AllDef() const;
    int AllMDef() const;
    int AllCrit() const;
    int AllMaxHp() const;
    int AllMaxMp() const;
    int AllPower() const;

    /// The total that a piece of equipment with this effect id raises.
    int getAbilityByEffId(int effId) const;
    /// The same total, if the equipment of the hero gave `n`.
    int getNewEquipAbilityByEffId(int effId, int n) const;

    /// Stores the data of a hero from the server. The current values come last, since they depend on their maxima.
    void store(const Value& hero);
};
