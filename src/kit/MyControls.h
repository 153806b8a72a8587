#pragma once

#include "kit/BaseUI.h"
#include "kit/PageList.h"

/// A picture; its `data` tells what it stands for.
class MyImage : public Image
{
public:
    using Image::Image;
};

/// A bar with fixed ends; its width shows the progress.
class MyProgressBar : public SliceImage
{
public:
    using SliceImage::SliceImage;
};

/// What lies in it stays touchable while it scrolls.
class MyScrollContainer : public ScrollContainer
{
public:
    MyScrollContainer() { stopsTouchesWhileMoving = false; }
};
