#pragma once

#include "platform/base/Value.h"
#include "platform/text/Tones.h"

// A hero's skill is a record: its row of `skill`, and added to that SkillId, Lv (0 = not learned), IsUp (it waits for
// its breakthrough), the hero's level as NowRoleLv, and what the next level needs.

constexpr int kHighestSkillLv = 20, kBreakthroughs = 5; ///< every fifth level ends with a breakthrough

/// Copies from `skillup` what the icon needs to know; missing rows change nothing.
void lookUpSkill(const Value& skill);

/// How its icon looks.
struct SkillLook {
    enum Badge { None, Level, Breakthrough };
    static constexpr unsigned kReady = Tone::Good, kNotReady = Tone::Bad;
    bool isDark = false;
    Badge badge = Level;
    unsigned color = kNotReady;
    bool operator==(const SkillLook&) const = default;
};
SkillLook lookOf(const Value& skill, int gold);

/// The row of `skillup` for the next level.
struct SkillStep {
    int lv = 0, isUp = 0;
    bool isHighest = false; ///< there is no next level
    bool operator==(const SkillStep&) const = default;
};
SkillStep nextStep(const Value& skill);

/// A row of `skillup`; absent if there is none.
Value skillRow(int skillId, int lv, int isUp);
