#pragma once

#include "hud/ComboGauge.h"
#include "hud/Lineup.h"
#include "hud/Portraits.h"
#include "hud/TouchInput.h"

namespace hud
{

/// The parts of the HUD, one for each job. A new one needs a line here.
struct Jobs {
    MainUIWin& hud;
    Container* portraitBox;
    Portraits portraits{portraitBox};
    ComboGauge gauge{portraits.leader.box};
    Lineup lineup{hud};
    TouchInput input{hud, portraits};
};

} // namespace hud
