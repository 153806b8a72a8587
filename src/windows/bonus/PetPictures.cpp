/*
 * Puts a pet's picture into a control and fills stat labels, pairing lines with abilities by
 * position.
 */
#include "windows/bonus/PetPictures.h"

#include "kit/assets/ShowcaseAtlas.h"
#include "kit/Pictures.h"

void showPet(Image* control, int petSortId, int rank)
{
    showPicture(control, PetStaticTexture::instance().getTextureByRank(petSortId, rank));
}

void showStats(std::initializer_list<StatLine> lines, const Value& abilities, const std::string& sign)
{
    int i = 0;
    for (const StatLine& line : lines) {
        const Value& ability = abilities[i++];
        line.name->setText(ability["EffName"]);
        // A line without an ability gets empty text, not a lone sign.
        line.number->setText(ability.isAbsent() ? "" : sign + ability["EffNum"].toText());
    }
}
