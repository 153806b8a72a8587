#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/MyButton.h"

/// One achievement. Event: PRESSED (bubbling, data: the record) when its button is.
class AchieveListItem_Achieve : public BaseListItemRender
{
public:
    static constexpr const char* PRESSED = "achievePressed";
    static bool isReached(const Value& achievement)
    {
        return achievement["NowNum"].toInt() >= achievement["NeedNum"].toInt();
    }

    AchieveListItem_Achieve();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = make<Image>(), _icon = make<Image>(), _done = make<Image>();
    Ref<Label> _name, _info, _money, _gameMoney, _progress;
    Ref<MyButton> _takeBt = make<MyButton>("button");
};
