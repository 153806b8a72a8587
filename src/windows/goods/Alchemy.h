#pragma once

#include "childclass/AlchemyClass.h"
#include "data/Windows.h"

/// The cauldron: recipes, their materials, and where to find them.
class Alchemy : public AlchemyClass
{
public:
    void dataReceive(int code, const Value& body) override;
    void makeAlchemy() override;
    void payStoneAlchemy() override;
    void closeMiniWin() override;
    void gotoVipWIn() override;
    void closeVipBox() override;
    void hideMinBox() override;
    void gotoMapAlchemy() override;

private:
    static constexpr int kMaterials = 3;
    /// Where a material is found.
    struct Source {
        std::string street; ///< "" = nowhere
        int streetId = 0, chapterId = 0;
    };

    void initialize() override;
    void showRecipes(const Value& recipes);
    void choose();
    void askMaterials();
    void showMaterials(const Value& materials);
    void craft(bool pays);
    void showSource(int material);
    static Source sourceOf(int streetId);

    bool _isMade = false;                        ///< made successfully, but the effect hasn't been shown yet
    bool _hasAll = true;                         ///< whether the player has all materials of the chosen recipe
    std::array<Source, kMaterials + 1> _sources; ///< counted from 1
    Source _source;                              ///< of the material that was touched
};

namespace Common
{
inline Slot<Alchemy> alchemyWin;
}
void openCookWindow();
