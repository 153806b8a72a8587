#include "windows/bonus/CardListItem_Card.h"

#include "kit/Numbers.h"
#include "platform/time/Tween.h"

#include <fmt/format.h>

constexpr double kWidth = 168;
constexpr unsigned kOwned = 0x7A3E12, kMissing = 0xB9C6E2;

static Ref<Label> line(double y, TextFormat format)
{
    auto label = make<Label>(std::string(), format);
    label->setWidth(kWidth);
    label->setY(y);
    label->setTouchable(false);
    return label;
}

CardListItem_Card::CardListItem_Card()
    : _name(line(132, {.size = 18, .color = kOwned, .bold = true, .align = Align::Center})),
      _bonus(line(186, {.size = 16, .color = 0x1E7A3C, .bold = true, .align = Align::Center}))
{
    _card->move(12, 12);
    _rank->move((kWidth - 90) / 2, 108);
    _badge->move(14, 14);
    _lvUp->move(118, 157);
    _lv->move(52, 158);
    _level->move(84, 158);
    for (Node* part : std::initializer_list<Node*>{_ground, _card, _rank, _badge, _name, _lv, _level, _lvUp, _bonus})
        add(part);
    chosenByTap();
}

void CardListItem_Card::reDrawWithDataChanged()
{
    bool isOwned = _data["CardRank"].toInt();
    _ground->setTexture(picture(isOwned ? "res_cardbg1" : "res_cardbg2"));
    for (Node* part : std::initializer_list<Node*>{_card, _rank, _lv, _level}) part->setVisible(isOwned);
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
    const char* badge = _data["Position"].toInt() ? "res_equipimage" : _data["Lv"].toInt() == 1 ? "res_newimage" : "";
    _badge->setVisible(*badge);
    if (*badge) _badge->setTexture(picture(badge));
    int next = _data["NextExp"].toInt();
    _lvUp->setTexture(picture("res_lvupimage"));
    _lvUp->setVisible(next > 0 && _data["NowExp"].toInt() + _data["UseExp"].toInt() > next);
    blink(_data["IsSame"].toBool());
}

void CardListItem_Card::showLevel()
{
    constexpr double kOverlap = -2;
    _lv->setTexture(picture("res_lvfont"));
    showDigits(_level, _data["Lv"].toText(), {.prefix = "res_lvfont", .window = window(), .style = {.gap = kOverlap}});
}

/// The equipped card whose place can be taken.
void CardListItem_Card::blink(bool blinks)
{
    Tween::stopAll(this);
    setAlpha(1);
    if (!blinks) return;
    auto back = make<Tween>(this, 0.5);
    back->to(Prop::alpha, 1)->repeat(0, true);
    tween(this, 1)->to(Prop::alpha, 0.5)->next(back);
}
