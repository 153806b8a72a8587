#pragma once

#include "battle/Armies.h"
#include "battle/AutoBattle.h"
#include "battle/Bars.h"
#include "battle/BuffOrbs.h"
#include "battle/Camera.h"
#include "battle/Casting.h"
#include "battle/CombatAi.h"
#include "battle/Combo.h"
#include "battle/Control.h"
#include "battle/Deaths.h"
#include "battle/Duel.h"
#include "battle/Ending.h"
#include "battle/FightTimers.h"
#include "battle/Hits.h"
#include "battle/LastingSkills.h"
#include "battle/Lessons.h"
#include "battle/Loading.h"
#include "battle/Loot.h"
#include "battle/Marks.h"
#include "battle/Partners.h"
#include "battle/Pauses.h"
#include "battle/Potions.h"
#include "battle/Projectiles.h"
#include "battle/Protocol.h"
#include "battle/PvpPanel.h"
#include "battle/RaidCounters.h"
#include "battle/Revive.h"
#include "battle/Rounds.h"
#include "battle/Signs.h"
#include "battle/SkillButton.h"
#include "battle/Spawning.h"
#include "battle/Teardown.h"

namespace battle
{

/// All jobs of a fight; each has a reference to it. To add a job, add a line here.
struct Jobs {
    Battle& fight;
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
    SkillButton buttons[5]{{fight, 1}, {fight, 2}, {fight, 3}, {fight, 4}, {fight, 5}};

    SkillButton& button(int number) { return buttons[number - 1]; }
};

} // namespace battle
