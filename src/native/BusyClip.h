#pragma once

#include "platform/display/Image.h"

/// A turning wheel that shows that the game is busy. Takes no touches.
class BusyClip : public Image
{
public:
    BusyClip();
};
