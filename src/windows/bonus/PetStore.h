#pragma once

#include "childclass/PetStoreClass.h"
#include "data/Windows.h"

/// The catalogue of all pets, and where to get them.
class PetStore : public PetStoreClass
{
public:
    void left() override;
    void right() override;
    void closePetInfoBox() override;
    void dataReceive(int code, const Value& body) override;
    void refreshList(); ///< called when a pet may have been obtained elsewhere

private:
    void initialize() override;
    void ready();
    void fetch();
    void showCatalogue(const Value& pets);
    void leadTo(const Value& pet);
    void showInfo(const Value& pet);
    void obtained(const Value& id);
    void goToPets();

    bool _hasList = false;
};

namespace Common
{
inline Slot<PetStore> petStoreWin;
}
void openPetStoreWindow();
