/*
 * Holds the jobs of one fight as plain members, so that they are built and destroyed together. A
 * job reaches another through the Battle that it was given, as in `_battle.jobs->combo`.
 */
#pragma once

#include "battle/attacks/Combo.h"
#include "battle/attacks/Hits.h"
#include "battle/attacks/LastingSkills.h"
#include "battle/attacks/Projectiles.h"
#include "battle/controls/Casting.h"
#include "battle/controls/Control.h"
#include "battle/controls/Potions.h"
#include "battle/controls/SkillButton.h"
#include "battle/fighters/Armies.h"
#include "battle/fighters/AutoBattle.h"
#include "battle/fighters/CombatAi.h"
#include "battle/fighters/Deaths.h"
#include "battle/fighters/Partners.h"
#include "battle/fighters/Revive.h"
#include "battle/fighters/Spawning.h"
#include "battle/kinds/BuffOrbs.h"
#include "battle/kinds/Duel.h"
#include "battle/kinds/Lessons.h"
#include "battle/kinds/PvpPanel.h"
#include "battle/kinds/RaidCounters.h"
#include "battle/phases/Ending.h"
#include "battle/phases/FightTimers.h"
#include "battle/phases/Loading.h"
#include "battle/phases/Pauses.h"
#include "battle/phases/Rounds.h"
#include "battle/phases/Teardown.h"
#include "battle/Protocol.h"
#include "battle/view/Bars.h"
#include "battle/view/Camera.h"
#include "battle/view/Loot.h"
#include "battle/view/Marks.h"
#include "battle/view/Signs.h"

namespace battle
{

/// All jobs of a fight; each has a reference to it. To add a job, add a line here.
struct Jobs {
    // Must stay the first member: the initialisers below read it, and members are set up in the
    // order in which they are declared.
    Battle& fight;
    // From here on the order matters to constructors too: a job may keep the reference, but must
    // not use a job further down while it is being built.
    Armies armies{fight};
    AutoBattle autoBattle{fight};
    Bars bars{fight};
    BuffOrbs orbs{fight};
    Camera camera{fight};
    Casting casting{fight};
    FightTimers timers{fight};
    Combo combo{fight};
    Control control{fight};
    Deaths deaths{fight};
    Duel duel{fight};
    Ending ending{fight};
    Hits hits{fight};
    LastingSkills lastingSkills{fight};
    Lessons lessons{fight};
    Loading loading{fight};
    Loot loot{fight};
    Marks marks{fight};
    CombatAi combatAi{fight};
    Partners partners{fight};
    Pauses pauses{fight};
    Potions potions{fight};
    Projectiles projectiles{fight};
    Protocol protocol{fight};
    PvpPanel pvp{fight};
    RaidCounters raid{fight};
    Revive revive{fight};
    Rounds rounds{fight};
    Signs signs{fight};
    Spawning spawning{fight};
    Teardown teardown{fight};
    // Each button is given its own number, counted from 1, while the array counts from 0.
    SkillButton buttons[5]{{fight, 1}, {fight, 2}, {fight, 3}, {fight, 4}, {fight, 5}};

    // Takes 1 to 5: button(1) is buttons[0] and button(5) is buttons[4]. The number isn't checked,
    // so 0 or 6 would reach outside the array.
    SkillButton& button(int number) { return buttons[number - 1]; }
};

} // namespace battle
