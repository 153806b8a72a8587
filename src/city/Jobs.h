#pragma once

#include "city/Actors.h"
#include "city/AutoWalk.h"
#include "city/ButtonBar.h"
#include "city/EquipBox.h"
#include "city/GuideHooks.h"
#include "city/Handover.h"
#include "city/HudState.h"
#include "city/Meeting.h"
#include "city/Movement.h"
#include "city/OnlineGift.h"
#include "city/Protocol.h"
#include "city/StoryPlayer.h"
#include "city/Streets.h"
#include "city/TaskList.h"

namespace city
{

/// All jobs of the town; each has a reference to it. To add a job, add a line here.
struct Jobs {
    City& town;
    Actors actors{town};
    AutoWalk autoWalk{town};
    ButtonBar bar{town};
    EquipBox equips{town};
    OnlineGift gift{town};
    GuideHooks guide{town};
    Handover handover{town};
    HudState hud{town};
    Meeting meeting{town};
    Movement movement{town};
    Protocol protocol{town};
    StoryPlayer story{town};
    Streets streets{town};
    TaskList tasks{town};
};

} // namespace city
