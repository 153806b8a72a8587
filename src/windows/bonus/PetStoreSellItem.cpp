/*
 * Draws one catalogue entry and reports its two actions. The get button selects the row, which the
 * list's owner handles; a tap on the info icon sends INFO through the list with the entry as data.
 * Fixed pictures are set once, the rest with each change of data.
 */
#include "windows/bonus/PetStoreSellItem.h"

PetStoreSellItem::PetStoreSellItem()
{
    _info->setName("petInfo");
    _getBt->setName("getBt");
    for (Node* part : std::initializer_list<Node*>{_ground, _pet, _title, _info, _getBt}) add(part);
    selectOnButton(_getBt);
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        const Touch* touch = event.touch(_info, TouchPhase::Ended);
        if (touch && isTapped(event)) _owner->dispatch(INFO, _data);
    });
}

/// Sets what is the same for all pets; called once.
void PetStoreSellItem::build()
{
    constexpr double kHigh = 20;
    _ground->setTexture(picture("res_petshopbg"));
    _ground->setY(kHigh);
    _info->setTexture(picture("res_petsxt"));
    _getBt->setDefaultSkin(make<Image>(picture("res_houqu01")));
    _getBt->setDownSkin(make<Image>(picture("res_houqu02")));
    _getBt->setDisabledSkin(make<Image>(picture("res_petshopbt03")));
    _getBt->move((_ground->width() - _getBt->defaultSkin()->width()) / 2, 290);
}

void PetStoreSellItem::reDrawWithDataChanged()
{
    // The ground's texture marks that build() has run.
    if (!_ground->texture()) build();
    _pet->setTexture(picture(_data["BigPic"].toText()));
    _pet->move(7, 27);
    _title->setTexture(picture("res_text0" + _data["PetSortId"].toText()));
    _title->setX((_ground->width() - _title->width()) / 2);
    // Right-aligned with the pet picture, so its texture must be set first: a pet 200 wide at x 7
    // and an icon 40 wide give x 167.
    _info->move(_pet->x() + _pet->width() - _info->width(), 225);
    _getBt->setEnabled(!_data["IsBuy"].toBool());
}
