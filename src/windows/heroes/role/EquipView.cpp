/*
 * Fills the controls that the boxes for equipment have in common, from an item's record. The
 * functions keep no state: the caller passes the controls and the values.
 */
#include "windows/heroes/role/EquipView.h"

#include "kit/assets/EffectTexture.h"
#include "kit/assets/PlayClip.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Numbers.h"

void showEquip(const BaseUI* window, const EquipHead& head, const Value& equip)
{
    if (head.icon) head.icon->setTexture(icon(equip["Pic"].toText()));
    if (head.name) head.name->setText(equip["Name"]);
    if (head.rank) head.rank->setRankLevel(equip["Rank"].toInt());
    if (head.strengthenLv)
        showNumber(head.strengthenLv, equip["StrengthenLv"].toInt(), {.prefix = "strengthenLv", .window = window});
}

// The bar goes into the label's own parent, so its position uses the same coordinates, and it is
// moved with that parent.
Ref<EquipRankBar> rankBarAt(const BaseUI* window, Label* label, Point shift)
{
    auto bar = make<EquipRankBar>(window);
    bar->move(label->x() + shift.x, label->y() + shift.y);
    label->parent()->addAt(bar, label->parent()->indexOf(label) + 1);
    return bar;
}

void showEffect(Label* nameLabel, Label* numberLabel, const Value& name, const Value& number)
{
    nameLabel->setText(name.toText());
    numberLabel->setText(number.toText());
}

void markPrice(Label* price, int owned)
{
    constexpr unsigned kTooDear = 0xDC0000, kPayable = 0x000000;
    // The price is read back from the label, so its text must be set first. A price equal to what
    // is owned is payable.
    price->setColor(Value(price->text()).toInt() > owned ? kTooDear : kPayable);
}

Value effectNumber(const Value& effect)
{
    // The sum is cut to a whole number only after adding: 10.6 and 5.7 give 16, not 15.
    return effect.isRecord() ? Value(int(effect["EffNum"].toReal() + effect["WashNum"].toReal())) : Value();
}

void sparkle(Container* box, const Node* control)
{
    EffectMovie::buildEffectByName(box, "qianghuatx", [=](Ref<EffectMovie> clip) {
        // The control is measured when the clip has arrived, so the effect lands where the control
        // is then.
        Rect place = control->bounds(box);
        clip->setFps(std::max(clip->frameCount(), 1)); // the whole clip takes a second
        playClip(box, clip, {place.x + place.width / 2, place.y + place.height / 2});
    });
}
