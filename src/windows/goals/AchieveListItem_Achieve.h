/*
 * Lays out the row for one achievement and holds the test that decides whether its goal is
 * reached.
 */
#pragma once

#include "kit/BaseListItemRender.h"

/// An achievement. Event: PRESSED (bubbling, data: the record) when its button is pressed.
class AchieveListItem_Achieve : public BaseListItemRender
{
public:
    static constexpr const char* PRESSED = "achievePressed";
    // Counts beyond the goal pass as well, so 7 of 5 is reached. It is public and static, so other
    // code can apply the same rule without a row.
    static bool isReached(const Value& achievement)
    {
        return achievement["NowNum"].toInt() >= achievement["NeedNum"].toInt();
    }

    AchieveListItem_Achieve();

private:
    void reDrawWithDataChanged() override;

    Ref<Image> _ground = put(make<Image>()), _icon = put(make<Image>(), 26, 39);
    Ref<Label> _name = addLabel(98, 30, 0, {.size = 21, .color = 0x7A3E12, .bold = true}),
               _info = addLabel(98, 66, 0, {.size = 17, .color = 0x3B2A1C}),
               _money = addLabel(492, 32, 0, {.size = 18, .color = 0x155A86, .bold = true}),
               _gameMoney = addLabel(492, 72, 0, {.size = 18, .color = 0x8A5A10, .bold = true}),
               _progress = addLabel(360, 66, 0, {.size = 18, .color = 0x1E7A3C, .bold = true});
    // Shares its place with _takeBt: a taken achievement shows this badge, any other shows the
    // button.
    Ref<Image> _done = put(make<Image>(), 655, 42);
    Ref<MyButton> _takeBt = put(make<MyButton>("button"), 650, 38);
};
