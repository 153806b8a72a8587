#pragma once

#include "platform/display/Image.h"
#include "platform/time/Timer.h"

class Kestor;
struct Fight;

namespace kestor
{

/// Changes between town, battle and runner behind a mask.
class Scenes
{
public:
    explicit Scenes(Kestor& main);

    void openCity();
    void openBattle(const Fight& fight);
    void openParkour(int chapterId);

    void changeWinMovie(bool isLoading);
    void removeWinMovie();
    /// One frame; false while the mask has to stay as it is.
    bool fadeMask();
    void addTowerMovie(); ///< also over a fight

private:
    void cover(bool isLoading);
    void late();
    void showCityLoading();
    void hideCityLoading();

    Kestor& _main;
    Ref<Timer> _patience = make<Timer>(5s, 3); ///< with a scene that doesn't come
};

} // namespace kestor
