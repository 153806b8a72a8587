#include "windows/goals/AchieveListItem_Achieve.h"

#include "city/City.h"
#include "data/Common.h"
#include "kit/assets/Pictures.h"

#include <fmt/format.h>

static Ref<Label> text(double x, double y, TextFormat format)
{
    auto label = make<Label>(std::string(), format);
    label->setTouchable(false);
    label->move(x, y);
    return label;
}

AchieveListItem_Achieve::AchieveListItem_Achieve()
    : _name(text(98, 30, {.size = 21, .color = 0x7A3E12, .bold = true})),
      _info(text(98, 66, {.size = 17, .color = 0x3B2A1C})),
      _money(text(492, 32, {.size = 18, .color = 0x155A86, .bold = true})),
      _gameMoney(text(492, 72, {.size = 18, .color = 0x8A5A10, .bold = true})),
      _progress(text(360, 66, {.size = 18, .color = 0x1E7A3C, .bold = true}))
{
    _icon->move(26, 39);
    _done->move(655, 42);
    _takeBt->setName("takeBt");
    _takeBt->move(650, 38);
    for (Node* part :
         std::initializer_list<Node*>{_ground, _icon, _name, _info, _money, _gameMoney, _progress, _done, _takeBt})
        add(part);
    listen(_takeBt.get(), "triggered", this, [this] { dispatch(PRESSED, _data, true); });
}

void AchieveListItem_Achieve::reDrawWithDataChanged()
{
    bool isTaken = _data["IsReceive"].toBool(), isDone = isReached(_data);
    _ground->setTexture(picture("achieveListBg"));
    _done->setTexture(picture("completImg"));
    _icon->setTexture(icon(_data["Pic"].toText()));
    constexpr double kIcon = 48;
    _icon->setWidth(kIcon);
    _icon->setHeight(kIcon);
    _name->setText(_data["Name"]);
    _info->setText(_data["Info"]);
    _money->setText(_data["Money"]);
    _gameMoney->setText(_data["GameMoney"]);
    _progress->setText(fmt::format("{}/{}", _data["NowNum"].toInt(), _data["NeedNum"].toInt()));
    _progress->setVisible(!isTaken && !isDone);
    _done->setVisible(isTaken);
    _takeBt->setVisible(!isTaken);
    if (isTaken) return;
    _takeBt->setDefaultSkin(make<Image>(picture(isDone ? "giftBt1" : "gotoBt1")));
    _takeBt->setDownSkin(make<Image>(picture(isDone ? "giftBt2" : "gotoBt2")));
    if (isDone)
        _takeBt->setLoopMovie("iconEffect", Common::cityWin.get());
    else
        _takeBt->clearLoopMovie();
}
