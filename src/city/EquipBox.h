#pragma once

#include "platform/display/Container.h"

class City;

namespace city
{

/// Shows equipment that was just won, until the player takes it.
class EquipBox
{
public:
    explicit EquipBox(City& city) : _city(city) {}
    void showEquipPick(const Value& equips);
    void pickEquip();
    bool isOpen() const;

private:
    void show(const Value& equips);
    void playEquipPick();

    City& _city;
    Weak<Container> _centContainer; ///< has a cell for each piece
    bool _isComing = false;         ///< the effect is still loading
};

} // namespace city
