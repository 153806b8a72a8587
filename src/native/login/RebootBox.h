#pragma once

#include "platform/display/Image.h"

/// Shown when an update has replaced files. Its button restarts the game.
class RebootBox : public Container
{
public:
    RebootBox();
};
