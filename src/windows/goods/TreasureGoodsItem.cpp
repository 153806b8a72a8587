/*
 * Draws one prize tile, for the pool as well as for drawn prizes. Each change of data refills the
 * icon and name, switches the glow, and fades the tile in if the data has a delay.
 */
#include "windows/goods/TreasureGoodsItem.h"

#include "data/Game.h"
#include "kit/assets/EffectTexture.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

TreasureGoodsItem::TreasureGoodsItem()
{
    setWidth(kWidth);
    setHeight(kHeight);
    _name->setOutline(1);
}

void TreasureGoodsItem::reDrawWithDataChanged()
{
    _goods->setGoodsData(_data);
    _goods->setIsDispatcher(_data["isShowInfo"].toBool());
    _name->setText(_data["Name"]);
    _name->setColor(unsigned(_data["Color"].toInt()));
    showGlow(_data["isGoodReward"].toBool());
    if (_data.has("delay")) appear();
}

void TreasureGoodsItem::showGlow(bool shown)
{
    if (_glow) return _glow->setVisible(shown);
    if (!shown) return;
    EffectMovie::buildEffectByName(this, "qianghuatx", [this](Ref<EffectMovie> glow) {
        // Several redraws may each have asked for the effect before it was loaded; the first to
        // arrive stays.
        if (_glow) return glow->dispose();
        _glow = glow;
        glow->setTouchable(false);
        playClip(this, glow, {kWidth / 2, kSlot / 2}, {.loop = true});
        // The tile may show another prize by now, so the current data decides.
        glow->setVisible(_data["isGoodReward"].toBool());
    });
}

void TreasureGoodsItem::appear()
{
    constexpr double kFade = 0.3;
    Tween::stopAll(this);
    setAlpha(0);
    tween(this, kFade)->delay(_data["delay"].toReal())->to(Prop::alpha, 1)->onComplete([this] {
        if (_data["isGoodReward"].toBool()) Common::gpuStage->mainRender->playEffectByName("treasureeffect");
    });
}
