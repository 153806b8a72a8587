#pragma once

#include "platform/base/Value.h"
#include "platform/text/Tones.h"

// A skill of a hero is one record: its row of `skill` with SkillId, the hero's Lv and IsUp in it (0 = not learned,
// IsUp = waits for its breakthrough), his level NowRoleLv, and what the next step needs.

constexpr int kHighestSkillLv = 20, kBreakthroughs = 5; ///< every fifth level ends in one

/// Fills in what the icon has to know of `skillup`; missing rows change nothing.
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

/// The row of `skillup` that tells the next step.
struct SkillStep {
    int lv = 0, isUp = 0;
    bool isHighest = false; ///< there is none
    bool operator==(const SkillStep&) const = default;
};
SkillStep nextStep(const Value& skill);

/// A row of `skillup`; absent when there is none.
Value skillRow(int skillId, int lv, int isUp);
