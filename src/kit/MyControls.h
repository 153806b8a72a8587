#pragma once

#include "kit/BaseUI.h"
#include "kit/PageList.h"

/// A picture; `data` can hold any value that belongs to it.
class MyImage : public Image
{
public:
    using Image::Image;
};

/// A progress bar whose ends aren't stretched.
class MyProgressBar : public SliceImage
{
public:
    using SliceImage::SliceImage;
};

/// A scroll container whose children still take touches while it scrolls.
class MyScrollContainer : public ScrollContainer
{
public:
    MyScrollContainer() { stopsTouchesWhileMoving = false; }
};
