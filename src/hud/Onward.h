#pragma once

#include "platform/display/Container.h"

class MyToggleButton;

// What town and fights show alike on the way through the wild.
namespace hud
{

/// The arrow to the next area, at the side of the screen to which the way leads.
Ref<Container> makeGoSign(bool isLeft);
/// The switch that hands the leader to the AI, as it stands.
void dressAutomatic(MyToggleButton& button);

} // namespace hud
