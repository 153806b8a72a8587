/*
 * Draws a pet's head and handles taps on it: an activated pet becomes selected, any other leads
 * through a question to the catalogue.
 */
#include "windows/bonus/PetHeadItem.h"

#include "data/Inter.h"
#include "kit/Ask.h"
#include "kit/Money.h"
#include "windows/bonus/PetStore.h"

PetHeadItem::PetHeadItem()
{
    _light->setVisible(false);
    listen(this, TouchEvent::kType, this, [this](TouchEvent& event) {
        if (isTapped(event)) tapped();
    });
}

void PetHeadItem::tapped()
{
    if (!_data["isNotActivated"].toBool()) return setIsSelected(true);
    if (isTooSoon(window())) return; // the player may have it
    // Captures the window instead of the row, so the answer doesn't depend on this row still
    // existing.
    confirm(window(), Inter::Pet_GotoBuyPet, [window = window()] {
        follow(openPetStoreWindow);
        window->closeWin();
    });
}

void PetHeadItem::reDrawWithDataChanged()
{
    const char* look = _data["isNotActivated"].toBool() ? "res_picoff" : "res_pictures";
    _head->setTexture(picture(look + _data["PetSortId"].toText()));
    _light->setTexture(picture("res_piclight"));
}
