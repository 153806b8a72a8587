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

/// Where the party goes: by which exit or place of `citylayout`, on foot or with a jump.
struct WayTo {
    int street = 0, place = 0;
    bool isJump = false;
};

/// Loads streets and cities, and jumps between them.
class Streets
{
public:
    explicit Streets(City& city);

    void loadResource();                ///< the first street of this town
    void enterStreet(const WayTo& way); ///< the way into every further one
    void worldJump(int cityLayoutId);
    void refreshStreet(int cityLayoutId);
    void doJumpStreet(int cityLayoutId);
    void clearAllRole(bool isReleaseLooks = true);
    void cityloadFinish(); ///< the scene mask goes
    void loadPlotData();
    bool isUnderWay() const { return _isUnderWay; } ///< to a street that nobody has been asked about yet

    Value _plotVos; ///< the stories that wait here for the current task: rows of `plot`, or absent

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
    WayTo _way;        ///< until everything is there that the street is drawn from; the last one counts
    int _calledTo = 0; ///< `citylayout`: by the server while a story played; the jump that ends the story leads there
    bool _isUnderWay = false;
};

} // namespace city
