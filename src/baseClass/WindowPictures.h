#pragma once

#include "common/texture/PlayClip.h"

/// Where the tables put a window's picture in its atlas, and its number of frames. Empty for an unknown name.
struct WindowPicture {
    Rect rect;
    int frames = 1;
};
WindowPicture windowPicture(const std::string& layout, const std::string& picName);

Ref<Texture> selectResByName(const Texture* atlas, const std::string& layout, const std::string& picName);
Frames selectResArrByName(const Texture* atlas, const std::string& layout, const std::string& picName);
