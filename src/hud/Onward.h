#pragma once

#include "platform/display/Container.h"

class MyToggleButton;

// What streets and fights both show on the way through the wild.
namespace hud
{

/// The arrow to the next area, at the left or right edge of the screen.
Ref<Container> makeGoSign(bool isLeft);
/// Gives the button for automatic fighting its pictures and its present state.
void dressAutomatic(MyToggleButton& button);

} // namespace hud
