#pragma once

#include "childclass/PetClass.h"
#include "data/Windows.h"

/// The pets. The player raises their levels with food or crystals and their ranks with materials, and chooses the pet
/// that comes along.
class Pet : public PetClass
{
public:
    void openPetLvUp() override;
    void gotoPetLvUp() override;
    void petLvUpMoney() override;
    void itemInfo() override;
    void openPetOrderGoods() override;
    void gotopetAdvance() override;
    void petFight() override;
    void dataReceive(int code, const Value& body) override;

private:
    void initialize() override;
    void ready();
    void showOwned(const Value& pets);
    void refresh(const Value& pets);
    void showSelected();
    void showUpgrade(const Value& info);
    void showAdvance(const Value& info);
    static void advanced();
    void backToRoom();
    void raise(Node* pressed, bool paysCrystals);
    Value selected() const { return _list_petHeadList->selectedItem(); }
    int indexOf(const char* key, const Value& id) const;

    Value _upgrade; ///< the info shown last, with the prices and the item
};

namespace Common
{
inline Slot<Pet> petWin;
}
void openPetWindow();
