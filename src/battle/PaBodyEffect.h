#pragma once

#include "platform/display/Image.h"

/// The aura of an actor that cannot be interrupted: a shield that closes in, then a lasting animation.
class PaBodyEffect : public Container
{
public:
    PaBodyEffect();

private:
    void showAura();
    Ref<Image> _shield;
};
