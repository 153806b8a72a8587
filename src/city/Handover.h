#pragma once

#include "platform/display/Node.h"

class City;

namespace city
{

/// Hides the town when a fight or the gold run begins, and shows it again afterwards.
class Handover
{
public:
    explicit Handover(City& city) : _city(city) {}

    void openWinFromBattle(); ///< opens the window that belongs to the fight that has ended
    void readyCloseWin();
    /// Whether a change of the team isn't answered yet. The town has to stay until then, since the answer is for it.
    bool awaitsTeam() const;
    void onlyClearCityTexture(); ///< calling it twice does no harm
    void finallyClear();

    void clear(); ///< removes everybody and hides the HUD
    void showAfterStory();

    void openBattle(int streetId);
    void openParkour(int chapterId);
    void sendGoFightByStory(int storyUserTaskId, int storyNowStep);
    void sendGoFightByNew(int battleId);
    void sendGoFightByGuild(int battleType, int battleId);

private:
    City& _city;
    bool _isTextureCleared = false;
    std::vector<Weak<Node>> _hidden; ///< what clear() has hidden
};

} // namespace city
