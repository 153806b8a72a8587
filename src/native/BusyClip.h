#pragma once

#include "platform/display/Image.h"

/// A wheel that turns while something takes its time. Takes no touches.
class BusyClip : public Image
{
public:
    BusyClip();
};
