#pragma once

#include "kit/assets/ShowcaseAtlas.h"

/// The pictures of the run; loaded by the first one, then kept.
class ParkourElementResource : public ShowcaseAtlas
{
public:
    static ParkourElementResource& getInstance();
    const Frames& getMovieByName(const std::string& name) { return frames(name); }
    /// The size of one frame; known before the pictures are loaded.
    Rect sizeOf(const std::string& name) const;

private:
    ParkourElementResource() : ShowcaseAtlas("image/fram", "xml/fram.xml") {}
    template <class T, class... Args> friend Ref<T> make(Args&&...);
};
