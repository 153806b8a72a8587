#include "windows/bonus/CardUserListItem_Card.h"

constexpr double kWidth = 105;

CardUserListItem_Card::CardUserListItem_Card()
    : _name(make<Label>(std::string(), TextFormat{.size = 15, .align = Align::Center}))
{
    _name->setMarkup(false); // players choose their names
    _name->setWidth(kWidth);
    _name->setY(94);
    _portrait->move((kWidth - 84) / 2, 4);
    _askBt->setName("askBt");
    _askBt->move((kWidth - 92) / 2, 122);
    for (Node* part : std::initializer_list<Node*>{_portrait, _name, _askBt}) add(part);
    chosenBy(_askBt);
    listen(_askBt.get(), "triggered", this, [this] {
        _data.set("IsUse", true);
        _askBt->setEnabled(false);
    });
}

void CardUserListItem_Card::reDrawWithDataChanged()
{
    _portrait->setTexture(picture("res_role" + _data["RoleId"].toText()));
    _name->setText(_data["Name"]);
    _askBt->setDefaultSkin(make<Image>(picture("res_claimbutten2")));
    _askBt->setDownSkin(make<Image>(picture("res_claimbutten1")));
    _askBt->setDisabledSkin(make<Image>(picture("res_claimbutten3")));
    _askBt->setEnabled(!_data["IsUse"].toBool());
}
