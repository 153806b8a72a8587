/*
 * Calculates a hero's totals from its own values and the team bonuses in Common, and keeps its
 * current values within limits. The setters ask the totals for their maxima, so a maximum must be
 * up to date before the current value is set. store() follows this order when it copies a server
 * record through two tables, one of plain fields and one of setters.
 */
#include "data/RoleObj.h"

#include "data/Common.h"
#include "data/EliteLimitType.h"
#include "data/Members.h"

#include <array>
#include <cmath>

/// Limits the numbers of a server to the range of int, so that they don't overflow.
static int whole(double value) { return Value(value).toInt(); }
// Adds in double, since a sum of ints could overflow before whole() limits it.
template <class... Parts> static double sum(Parts... parts) { return (double(parts) + ...); }

// Rounding removes the error of dividing by the factor and multiplying again: with a factor of 3,
// 1000 is kept as 333.33... and read back as 1000.
int RoleObj::NowHp() const { return whole(std::round(_nowHp * Common::ArenaTimes)); }

void RoleObj::setNowHp(double value)
{
    int hp = whole(value), max = AllMaxHp();
    // Skipped while the maximum is 0 or less.
    if (hp > max && max > 0) hp = max;
    hp = std::max(hp, 0);
    // A positive perHp lowers the limit to a share of the maximum: with a maximum of 1000 and
    // perHp 0.5, 800 becomes 500.
    if (int most = whole(max * Common::eliteLimits.perHp); Common::eliteLimits.perHp > 0 && hp >= most) hp = most;
    // Stored without the factor, so that current and maximum HP scale together when ArenaTimes
    // changes.
    _nowHp = double(hp) / Common::ArenaTimes;
}

void RoleObj::setNowMp(double value)
{
    int mp = whole(value), max = AllMaxMp();
    if (mp > max && max > 0) mp = max;
    _nowMp = std::max(mp, 0);
}

void RoleObj::setNowExp(double value)
{
    _nowExp = whole(value);
    // A MaxExp of 0 sets no limit.
    if (_nowExp > MaxExp && MaxExp > 0) _nowExp = MaxExp;
}

namespace C = Common;

int RoleObj::AllAtk() const
{
    return whole(sum(Atk, BuffAtk, EquipAtk, C::aiAtk, C::cardAtk, FashionAtk, C::magicAtk, C::petAtk));
}

int RoleObj::AllMAtk() const
{
    // C::aiAtk counts here as well as in AllAtk, so a change to it moves both totals.
    return whole(sum(MAtk, BuffMAtk, EquipMAtk, C::aiAtk, C::cardMAtk, FashionMAtk, C::magicMAtk, C::petMAtk));
}

int RoleObj::AllDef() const
{
    return whole(sum(Def, BuffDef, EquipDef, C::cardDef, FashionDef, C::magicDef, C::petDef));
}

int RoleObj::AllMDef() const
{
    return whole(sum(MDef, BuffMDef, EquipMDef, C::cardMDef, FashionMDef, C::magicMDef, C::petMDef));
}

int RoleObj::AllCrit() const
{
    return whole(sum(Crit, BuffCrit, EquipCrit, C::cardCrit, FashionCrit, C::magicCrit, C::petCrit));
}

int RoleObj::AllMaxHp() const
{
    // The factor is applied before whole(), so the product is limited too. Among the totals, only
    // this one has it.
    return whole(sum(MaxHp, BuffHp, EquipHp, C::aiHp, PassveAddHp, C::cardHp, FashionHp, C::magicHp, C::petHp) *
                 C::ArenaTimes);
}

int RoleObj::AllMaxMp() const
{
    return whole(sum(MaxMp, BuffMp, EquipMp, PassveAddMp, C::cardMp, FashionMp, C::magicMp, C::petMp));
}

int RoleObj::AllPower() const { return whole(sum(Power, SkillPower)); }

// A total, and the part of it that comes from equipment.
struct Effect {
    int (RoleObj::*total)() const;
    int RoleObj::*fromEquip;
};
// The order is the effect id minus 1: id 3 reads AllMaxMp, id 4 AllMaxHp. A row inserted in
// between would shift the ids after it.
static constexpr std::array<Effect, 7> kEffects{{
    {&RoleObj::AllAtk, &RoleObj::EquipAtk},
    {&RoleObj::AllMAtk, &RoleObj::EquipMAtk},
    {&RoleObj::AllMaxMp, &RoleObj::EquipMp},
    {&RoleObj::AllMaxHp, &RoleObj::EquipHp},
    {&RoleObj::AllMDef, &RoleObj::EquipMDef},
    {&RoleObj::AllDef, &RoleObj::EquipDef},
    {&RoleObj::AllCrit, &RoleObj::EquipCrit},
}};

int RoleObj::getAbilityByEffId(int effId) const
{
    // Ids outside 1 to 7 give 0.
    return effId >= 1 && effId <= 7 ? (this->*kEffects[effId - 1].total)() : 0;
}

int RoleObj::getNewEquipAbilityByEffId(int effId, int n) const
{
    if (effId < 1 || effId > 7) return n;
    // Swaps the equipment's share for n. For id 1, with a total of 500 of which 80 come from
    // equipment, an n of 120 gives 500 - 80 + 120 = 540.
    return whole(sum(getAbilityByEffId(effId), -double(this->*kEffects[effId - 1].fromEquip), n));
}

// The lambda captures nothing, so it converts to a plain function pointer. Returning a Member lets
// fields of different types share one table.
#define FIELD(name) std::pair(#name, [](RoleObj& role) -> Member { return &role.name; })

static constexpr std::pair<const char*, Member (*)(RoleObj&)> kFields[] = {
    FIELD(Index),       FIELD(Id),          FIELD(RoleId),      FIELD(FashionId),   FIELD(RoleName),
    FIELD(Name),        FIELD(Power),       FIELD(SkillPower),  FIELD(EquipPower),  FIELD(Lv),
    FIELD(Pic),         FIELD(IsHead),      FIELD(IsDead),      FIELD(Position),    FIELD(isTemp),
    FIELD(ScaleX),      FIELD(MapX),        FIELD(MapY),        FIELD(MaxExp),      FIELD(MaxHp),
    FIELD(MaxMp),       FIELD(Atk),         FIELD(MAtk),        FIELD(Def),         FIELD(MDef),
    FIELD(Crit),        FIELD(BuffHp),      FIELD(BuffMp),      FIELD(BuffAtk),     FIELD(BuffDef),
    FIELD(BuffMAtk),    FIELD(BuffMDef),    FIELD(BuffCrit),    FIELD(EquipHp),     FIELD(EquipMp),
    FIELD(EquipAtk),    FIELD(EquipDef),    FIELD(EquipMAtk),   FIELD(EquipMDef),   FIELD(EquipCrit),
    FIELD(FashionAtk),  FIELD(FashionCrit), FIELD(FashionDef),  FIELD(FashionHp),   FIELD(FashionMAtk),
    FIELD(FashionMDef), FIELD(FashionMp),   FIELD(PassveAddHp), FIELD(PassveAddMp), FIELD(isRecover),
    FIELD(BuffList),
};

// These values have limits, so they go through their setters and are left out of kFields.
static constexpr std::pair<const char*, void (RoleObj::*)(double)> kCurrent[] = {
    {"NowHp", &RoleObj::setNowHp},
    {"NowMp", &RoleObj::setNowMp},
    {"NowExp", &RoleObj::setNowExp},
};

void RoleObj::store(const Value& hero)
{
    for (const std::string& key : hero.keys()) {
        auto named = [&](const auto& row) { return key == row.first; };
        if (std::any_of(std::begin(kCurrent), std::end(kCurrent), named)) continue;
        auto field = std::find_if(std::begin(kFields), std::end(kFields), named);
        writeMember(key, field == std::end(kFields) ? Member() : field->second(*this), hero[key]);
    }
    // With an old maximum of 500, a record with MaxHp 800 and NowHp 800 would end at 500 if NowHp
    // were handled in the first pass.
    for (auto [key, set] : kCurrent) {
        double value;
        if (!hero.has(key)) continue;
        if (hero[key].asNumber(value))
            (this->*set)(value);
        else
            writeMember(key, {}, hero[key]);
    }
}
