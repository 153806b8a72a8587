/*
 * Shrinks a shield while it turns opaque, then loops the "pa" movie and fades the shield out once
 * that movie is there.
 */
#include "battle/view/PaBodyEffect.h"

#include "kit/assets/EffectTexture.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"

PaBodyEffect::PaBodyEffect() : _shield(make<Image>(commonPicture("shield")))
{
    // With the pivot in the middle the shield closes around its centre instead of sliding towards
    // a corner.
    _shield->setPivot(int(_shield->width()) / 2, int(_shield->height()) / 2);
    _shield->setScale(2);
    _shield->setAlpha(0.5);
    add(_shield);
    tween(_shield, 0.35, easeIn)->to(Prop::scaleX, 0.8)->to(Prop::scaleY, 0.8)->to(Prop::alpha, 1)->onComplete([this] {
        showAura();
    });
}

void PaBodyEffect::showAura()
{
    EffectMovie::buildEffectByName(this, "pa", [this](Ref<EffectMovie> aura) {
        playClip(this, aura, {}, {.loop = true});
        tween(_shield, 0.2, easeInOutBack)->delay(1.5)->to(Prop::alpha, 0)->onComplete([this] {
            _shield->removeFromParent(true);
        });
    });
}
