#pragma once

#include "kit/assets/QueqeLoader.h"
#include "platform/display/Image.h"

class City;

namespace city
{

/// Its name isn't told either.
constexpr int kStreetWithoutMap = 366;
/// `citylayout`: where one arrives in the town of the current chapter.
int chapterPlace();

/// Loads streets and cities, and jumps between them.
class Streets
{
public:
    explicit Streets(City& city);

    void loadResource(); ///< the first street of this town
    /// The way into every further one: by an exit or place of `citylayout`, on foot or with a jump.
    void enterStreet(int streetId, int npcId, bool isJump);
    void loadNpc(int streetId); ///< shows it: its background, its bounds, what stands in it
    void worldJump(int cityLayoutId);
    void refreshStreet(int cityLayoutId);
    void doJumpStreet(); ///< to City::_npcId
    void clearAllRole(bool isReleaseLooks = true);
    void cityloadFinish(); ///< the scene mask goes
    void loadPlotData();

    Value _plotVos; ///< the stories that wait here for the current task: rows of `plot`, or absent

private:
    void changeCity(int cityId, const std::string& cityPic);
    void loadAtlas();
    void npcLoadComplete(LoadedEvent& loaded);
    void askForStreet();
    void showBounds(int streetId, const Value& street);
    void showKind(const Value& street);
    void loadMinimapByCityOut(const Value& street);

    City& _city;
    Ref<QueqeLoader> _npcQueueLoader;
    std::vector<Ref<Image>> _routeTiles;
    bool _isJumpStreet = false; ///< the change of city that is under way began with a jump
};

} // namespace city
