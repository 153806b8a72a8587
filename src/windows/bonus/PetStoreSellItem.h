#pragma once

#include "kit/BaseListItemRender.h"
#include "kit/MyButton.h"

/// A pet of the catalogue: picture, title, info icon, and the button to get it.
class PetStoreSellItem : public BaseListItemRender
{
public:
    static constexpr const char* INFO = "onClickedPetInfo"; ///< event of the list; data: the entry

    PetStoreSellItem();

private:
    void reDrawWithDataChanged() override;
    void build();

    Ref<Image> _ground = make<Image>(), _pet = make<Image>(), _title = make<Image>(), _info = make<Image>();
    Ref<MyButton> _getBt = make<MyButton>("button");
};
