/*
 * Redraws a grid cell from its row in the album. Cells can get other data at any redraw, so what
 * depends on the card is set or hidden each time, and an earlier blinking is stopped.
 */
#include "windows/bonus/CardListItem_Card.h"

#include "kit/Boxes.h"
#include "kit/Numbers.h"
#include "platform/time/Tween.h"

#include <fmt/format.h>

void CardListItem_Card::reDrawWithDataChanged()
{
    bool isOwned = _data["CardRank"].toInt();
    _ground->setTexture(picture(isOwned ? "res_cardbg1" : "res_cardbg2"));
    setShown({_card, _rank, _lv, _level}, isOwned);
    _name->setText(_data["CardName"]);
    _name->setColor(isOwned ? kOwned : kMissing);
    _bonus->setVisible(_data["Lv"].toInt());
    _bonus->setText(fmt::format("{} +{}", _data["EffName"].toText(), _data["EffNum"].toText()));
    if (isOwned) {
        _card->setTexture(picture(_data["Pic"].toText()));
        _card->setWidth(144);
        _card->setHeight(115);
        _rank->setTexture(picture("res_rank" + _data["CardRank"].toText()));
        showLevel();
    }
    // Being equipped outranks being new; a card of level 1 that isn't worn counts as new.
    const char* badge = _data["Position"].toInt() ? "res_equipimage" : _data["Lv"].toInt() == 1 ? "res_newimage" : "";
    _badge->setVisible(*badge);
    if (*badge) _badge->setTexture(picture(badge));
    int next = _data["NextExp"].toInt();
    _lvUp->setTexture(picture("res_lvupimage"));
    // The sum has to exceed the limit: 80 + 20 of 100 shows no sign, 80 + 21 does.
    _lvUp->setVisible(next > 0 && _data["NowExp"].toReal() + _data["UseExp"].toReal() > next);
    blink(_data["IsSame"].toBool());
}

void CardListItem_Card::showLevel()
{
    constexpr double kOverlap = -2;
    _lv->setTexture(picture("res_lvfont"));
    showDigits(_level, _data["Lv"].toText(), {.prefix = "res_lvfont", .window = window(), .style = {.gap = kOverlap}});
}

/// Makes an equipped card blink while the chosen one can replace it.
void CardListItem_Card::blink(bool blinks)
{
    Tween::stopAll(this);
    setAlpha(1);
    if (!blinks) return;
    // The first tween fades to half in a second, then hands over to this one, which keeps
    // repeating.
    auto back = make<Tween>(this, 0.5);
    back->to(Prop::alpha, 1)->repeat(0, true);
    tween(this, 1)->to(Prop::alpha, 0.5)->next(back);
}
