#include "windows/adventure/arena/RankListItem_Arena.h"

static Ref<Label> column(double x, double width)
{
    auto label = make<Label>(std::string(), TextFormat{.size = 18, .bold = true, .align = Align::Center});
    label->setMarkup(false);
    label->setWidth(width);
    label->move(x, 3);
    return label;
}

RankListItem_Arena::RankListItem_Arena() : _rank(column(10, 70)), _name(column(110, 150)), _power(column(300, 100))
{
    constexpr double kHeight = 30;
    setHeight(kHeight);
    for (Node* part : std::initializer_list<Node*>{_ground, _rank, _name, _power}) add(part);
}

void RankListItem_Arena::reDrawWithDataChanged()
{
    _ground->setTexture(picture("pvpRankImg"));
    _rank->setText("No." + _data["Rank"].toText());
    _name->setText(_data["Name"]);
    _power->setText(_data["Power"]);
}
