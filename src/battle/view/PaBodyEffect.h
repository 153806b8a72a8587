#pragma once

#include "platform/display/Image.h"

/// The aura of a fighter who can't be interrupted: a closing shield, then a looping animation.
class PaBodyEffect : public Container
{
public:
    PaBodyEffect();

private:
    void showAura();
    Ref<Image> _shield;
};
