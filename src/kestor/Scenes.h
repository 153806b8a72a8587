#pragma once

#include "platform/display/Image.h"
#include "platform/time/Timer.h"

class Kestor;
struct Fight;

namespace kestor
{

/// Changes between the town, fights and the gold run, behind a mask.
class Scenes
{
public:
    explicit Scenes(Kestor& main);

    void openCity();
    void openBattle(const Fight& fight);
    void openParkour(int chapterId);

    void changeWinMovie(bool isLoading);
    void removeWinMovie();
    /// Called every frame while there is a mask. False if it has to stay.
    bool fadeMask();
    void addTowerMovie(); ///< shows the mask, even over a fight

private:
    void cover(bool isLoading);
    void checkArrival();
    void showCityLoading();
    void hideCityLoading();

    Kestor& _main;
    Ref<Timer> _patience = make<Timer>(5s, 3); ///< how long a scene may take to load
};

} // namespace kestor
