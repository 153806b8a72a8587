#pragma once

#include "baseClass/BaseUI.h"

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

/// Pages of rows side by side with an indicator below.
class PageList : public Control
{
public:
    PageList() = default;
};
