#pragma once

#include "platform/display/Image.h"

/// The close-up of a finishing skill: slides in, shakes, slides out.
class EffectImage : public Image
{
public:
    using Image::Image;
    void goInit();
    bool isComplete = false;

private:
    void shake(int step, bool sideways);
    void leave();
};

/// The close-ups of one battle by name, each shown below the last.
class ImagePool
{
public:
    static ImagePool& getInstance();
    void setReusable(EffectImage* picture);
    bool hasReusable(const std::string& name) const { return getReusable(name); }
    EffectImage* getReusable(const std::string& name) const;
    void removeAllReusable() { _pictures.clear(); }

private:
    std::vector<Ref<EffectImage>> _pictures;
};
