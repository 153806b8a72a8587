#pragma once

#include "platform/display/Container.h"

/// The card that introduces the current chapter. It closes after 5 s or when it is touched.
class ChapterExplain : public Container
{
public:
    ChapterExplain();
};
