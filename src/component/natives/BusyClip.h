#pragma once

#include "platform/display/Image.h"

/// A wheel that turns while something takes its time, with a word beside it if there is one. Takes no touches.
class BusyClip : public Container
{
public:
    explicit BusyClip(const std::string& text = {});
    void rewind() { _wheel->setRotation(0); }

private:
    Ref<Image> _wheel;
};
