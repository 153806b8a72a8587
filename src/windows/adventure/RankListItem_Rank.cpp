#include "windows/adventure/RankListItem_Rank.h"

constexpr unsigned kMedals[] = {0xFDB731, 0xFFFFFF, 0xB16A3E}, kPlain = 0xFDE8B9;

static Ref<Label> column(double x, double width)
{
    auto label =
        make<Label>(std::string(), TextFormat{.size = 18, .color = kPlain, .bold = true, .align = Align::Center});
    label->setMarkup(false);
    label->setWidth(width);
    label->move(x, 12);
    return label;
}

RankListItem_Rank::RankListItem_Rank() : _place(column(0, 100)), _name(column(130, 150)), _value(column(314.13, 150))
{
    constexpr double kHeight = 48;
    setHeight(kHeight);
    _line->setY(30);
    _medal->move(28.6, 4);
    for (Node* part : std::initializer_list<Node*>{_line, _medal, _place, _name, _value}) add(part);
}

void RankListItem_Rank::reDrawWithDataChanged()
{
    int place = _data["Rank"].toInt();
    bool hasMedal = place >= 1 && place <= 3;
    _line->setTexture(picture("line"));
    if (hasMedal) {
        _medal->setTexture(picture("rankImg" + std::to_string(place)));
        _medal->actualSize();
    }
    _medal->setVisible(hasMedal);
    _place->setVisible(!hasMedal);
    _place->setText(place);
    _name->setText(_data["Name"]);
    _value->setText(_data[_data["Power"].toInt() ? "Power" : "Lv"].toInt());
    for (Label* label : {_name.get(), _value.get()}) label->setColor(hasMedal ? kMedals[place - 1] : kPlain);
}
