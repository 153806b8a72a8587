#pragma once

#include "data/Inter.h"
#include "platform/display/Image.h"

class Battle;
class HeroClip;
class NumLabel;

namespace battle
{

/// Drinks from the server, for the leader and his partners.
class Potions
{
public:
    explicit Potions(Battle& battle) : _battle(battle) {}

    void showUseItem();
    void useHpItem() { drink(_hp); }
    void useMpItem() { drink(_mp); }
    void useItemHpByPar(int roleId);
    void changeArrow(); ///< no hint any more
    void hide();

    Ref<Image> hpWhiteImg, mpWhiteImg; ///< the glows over the two buttons, in the window; unseen until they pulse

private:
    struct Potion {
        int item;
        const char *count, *glow, *effect, *full; ///< of the record, of the glow, of a sip; the refusal
        Kept<NumLabel> number = {};
    };
    void show(Potion& potion, Image* button, bool isAllowed, Ref<Image>& glow);
    void drink(Potion& potion);
    void askFor(Potion& potion, int armyId);
    void getUseItem(Potion& potion, int armyId, const Value& body);
    void take(Potion& potion, HeroClip* army);
    int left(const Potion& potion) const;

    Battle& _battle;
    Potion _hp{28, "ItemHpNum", "HpWhite", "eatHp", Inter::Common_FullHp};
    Potion _mp{29, "ItemMpNum", "MpWhite", "eatMp", Inter::Common_FullMp};
};

} // namespace battle
