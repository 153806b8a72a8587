#pragma once

#include "hud/ComboGauge.h"
#include "hud/Lineup.h"
#include "hud/Portraits.h"
#include "hud/TouchInput.h"

namespace hud
{

/// All that the HUD does. A new job is a line here.
struct Jobs {
    MainUIWin& hud;
    Container* portraitBox;
    Portraits portraits{portraitBox};
    ComboGauge gauge{portraits.leader.box};
    Lineup lineup{hud};
    TouchInput input{hud, portraits};
};

} // namespace hud
