#pragma once

#include <string>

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
    void onlyClearCityTexture();
    void finallyClear(int battleType);
    void clear(); ///< the street without anybody, the HUD hidden

    void openBattle(int streetId);
    void openParkour(int chapterId);
    void sendGoFightByStory(int storyUserTaskId, int storyNowStep);
    void sendGoFightByNew(int battleId);
    void sendGoFightByRaid(int battleType, int chapter, int difficulty, const std::string& roleStr,
                           const std::string& myroleStr);
    void sendGoFightByGuild(int battleType, int chapter);

private:
    [[maybe_unused]] City& _city;
};

} // namespace city
