#include "windows/events/ActivityLightStoneCardItem.h"

#include "data/Common.h"
#include "kit/Numbers.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"

void ActivityLightStoneCardItem::reDrawWithDataChanged()
{
    constexpr double kScale = 1.55;
    lay(_ground, "stoneListBg");
    _icon->setTexture(Common::gpuStage->mainRender->selectIconByName(_data["Pic"].toText()));
    _icon->actualSize();
    _icon->setScale(kScale);
    showNumber(_price, _data["NeedStones"].toInt(), {.prefix = "jsfont"});
    _name->setText(_data["Name"]);
}
