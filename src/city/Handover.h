#pragma once

#include "platform/display/Node.h"

class City;

namespace city
{

/// Gives the screen to a fight or the runner, and takes it back.
class Handover
{
public:
    explicit Handover(City& city) : _city(city) {}

    void openWinFromBattle(); ///< the window that the end of a fight asks for
    void readyCloseWin();
    void onlyClearCityTexture(); ///< twice is harmless
    void finallyClear();

    void clear(); ///< the street without anybody, the HUD hidden
    void showAfterStory();

    void openBattle(int streetId);
    void openParkour(int chapterId);
    void sendGoFightByStory(int storyUserTaskId, int storyNowStep);
    void sendGoFightByNew(int battleId);
    void sendGoFightByGuild(int battleType, int battleId);

private:
    City& _city;
    bool _isTextureCleared = false;
    std::vector<Weak<Node>> _hidden; ///< by clear(): what stood on the screen until then
};

} // namespace city
