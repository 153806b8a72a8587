#pragma once

#include "baseClass/QueqeLoader.h"
#include "platform/display/Image.h"

class City;

namespace city
{

/// Loads streets and cities, and jumps between them.
class Streets
{
public:
    explicit Streets(City& city);

    void loadResource();        ///< the first street of this town
    void loadNpc(int streetId); ///< its background, its bounds, what stands in it
    void changeCity(int cityId, const std::string& cityPic, bool isJump);
    void worldJump(int cityLayoutId);
    void refreshStreet(int cityLayoutId);
    void doJumpStreet(); ///< to City::_npcId
    void clearAllRole(bool releaseLooks = true);
    void cityloadFinish(); ///< the scene mask goes
    void loadPlotData();   ///< the stories that wait here for the current task

    Value _plotVos; ///< rows of `plot`, absent when there are none

private:
    void npcLoadComplete(LoadedEvent& loaded);
    void enterStreet(bool isJump);
    void loadAtlas();
    void changeKind(const Value& street);
    void loadMinimapByCityOut(const Value& street);

    [[maybe_unused]] City& _city;
    Ref<QueqeLoader> _npcQueueLoader;
    std::vector<Ref<Image>> _routeTiles;
    bool _isJumpStreet = false; ///< the change of city that is under way began with a jump
};

} // namespace city
