#pragma once

#include "kit/assets/QueqeLoader.h"
#include "platform/display/Image.h"

class City;

namespace city
{

/// This street has no map, and its name isn't shown.
constexpr int kStreetWithoutMap = 366;
/// `citylayout`: the place of arrival in the town of the current chapter.
int chapterPlace();

/// Where the player goes: the exit or place in `citylayout`, on foot or with a jump.
struct WayTo {
    int street = 0, place = 0;
    bool isJump = false;
};

/// Loads streets and cities and jumps between them.
class Streets
{
public:
    explicit Streets(City& city);

    void loadResource();                ///< for the first street of this town
    void enterStreet(const WayTo& way); ///< for all further streets
    void worldJump(int cityLayoutId);
    void refreshStreet(int cityLayoutId);
    void doJumpStreet(int cityLayoutId);
    void goOnAfterStory(); ///< to where the server has sent the player during it, if it has
    void clearAllRole(bool isReleaseLooks = true);
    void cityloadFinish(); ///< called when the loading mask disappears
    void loadPlotData();
    /// A new street is being loaded, and its people haven't been requested yet.
    bool isUnderWay() const { return _isUnderWay; }

    Value _plotVos; ///< stories in this street for the current task: rows of `plot`, or absent

private:
    void changeCity(int cityId, const std::string& cityPic);
    void load();
    void npcLoadComplete(LoadedEvent& loaded);
    void arrive();
    void loadNpc(int streetId);
    void showBounds(int streetId, const Value& street);
    void showKind(const Value& street);
    void comeHome();
    void loadMinimapByCityOut(const Value& street);

    City& _city;
    Ref<QueqeLoader> _npcQueueLoader;
    std::vector<Ref<Image>> _routeTiles;
    WayTo _way;              ///< the street that is being loaded; a later one replaces it
    int _goalAfterStory = 0; ///< `citylayout`: where the server has sent the player during a story
    bool _isUnderWay = false;
};

} // namespace city
