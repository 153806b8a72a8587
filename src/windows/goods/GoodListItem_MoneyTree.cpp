#include "windows/goods/GoodListItem_MoneyTree.h"

#include "kit/Numbers.h"

GoodListItem_MoneyTree::GoodListItem_MoneyTree()
{
    constexpr double kHeight = 40;
    setHeight(kHeight);
    _gold->move(44, 9);
    _cost->move(222, 9);
    _crit->move(320, 7);
    _times->move(386, 8);
    for (Node* part : std::initializer_list<Node*>{_ground, _gold, _cost, _crit, _times}) add(part);
}

void GoodListItem_MoneyTree::reDrawWithDataChanged()
{
    int times = _data["CritNum"].toInt();
    _ground->setTexture(picture("costImg"));
    _gold->setText(_data["Num"].toInt());
    _cost->setText(_data["LostMoney"].toInt());
    _crit->setTexture(picture("critImg"));
    for (Node* part : std::initializer_list<Node*>{_crit, _times}) part->setVisible(times > 1);
    showNumber(_times, times, {.prefix = "critNum", .window = window()});
}
