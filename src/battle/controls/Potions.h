#pragma once

#include "data/Inter.h"
#include "platform/display/Image.h"

class Battle;
class HeroClip;
class NumLabel;

namespace battle
{

/// The potions that the leader and his partners can drink during a fight.
class Potions
{
public:
    explicit Potions(Battle& battle) : _battle(battle) {}

    void showUseItem();
    void useHpItem() { drink(_hp); }
    void useMpItem() { drink(_mp); }
    void useItemHpByPar(int roleId);
    void changeArrow(); ///< hides the hint to drink
    void hide();

    Ref<Image> hpWhiteImg, mpWhiteImg; ///< pulsing glow over the two buttons

private:
    struct Potion {
        int item;
        const char *count, *glow, *effect, *full; ///< key of the count, glow, effect; message when full
        ForwardRef<NumLabel> number = {};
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
