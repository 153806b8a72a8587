#include "windows/goals/GuideItem.h"

#include "data/Common.h"
#include "data/Inter.h"
#include "kit/assets/Pictures.h"

#include <algorithm>

GuideItem::GuideItem()
    : _title(make<Label>(std::string(), TextFormat{.size = 19, .color = 0x7A3E12, .bold = true})),
      _info(make<Label>(std::string(), TextFormat{.size = 16, .color = 0x3B2A1C}))
{
    _title->move(84, 14);
    _info->move(84, 42);
    _goBt->setName("goBt");
    _goBt->move(400, 15);
    for (Node* part : std::initializer_list<Node*>{_ground, _icon, _title, _info, _goBt}) add(part);
    chosenBy(_goBt,
             [this] { return _data.has("StreetId") ? Inter::Guide_NoActivateStreet : Inter::Guide_NoOpenFunction; });
}

void GuideItem::reDrawWithDataChanged()
{
    if (!_ground->texture()) {
        _ground->setTexture(picture("res_guideframe"));
        _goBt->setDefaultSkin(make<Image>(picture("res_gotobutten1")));
        _goBt->setDownSkin(make<Image>(picture("res_gotobutten2")));
        _goBt->setDisabledSkin(make<Image>(picture("res_gotobutten3")));
    }
    constexpr double kSlot = 11, kSlotSize = 56, kIcon = 46;
    _icon->setTexture(icon(_data["IconPic"].toText()));
    _icon->actualSize();
    _icon->setScale(std::min(1.0, kIcon / std::max(_icon->width(), _icon->height())));
    _icon->move(kSlot + (kSlotSize - _icon->width()) / 2, kSlot + (kSlotSize - _icon->height()) / 2);
    _title->setText(_data["Title"]);
    _info->setText(_data["Info"]);
    _goBt->setEnabled(_data["IsOpen"].toBool());
}
