#pragma once

#include "platform/display/Image.h"

/// Stands when an update has replaced files; its button starts the game anew.
class RebootBox : public Container
{
public:
    RebootBox();
};
