#pragma once

#include "platform/display/Container.h"

/// The card that introduces the current chapter; goes with a touch, or by itself.
class ChapterExplain : public Container
{
public:
    ChapterExplain();
};
