#pragma once

#include "platform/display/Container.h"

class City;

namespace city
{

constexpr int kDungeonWithoutWay = 1591; ///< `citylayout`: this dungeon has only one street

/// Whether any entry of the list has this flag.
bool hasAny(const Value& list, const char* flag);

/// Keeps the HUD up to date: balances, stamina, red dots, the next function, the buttons for dungeons.
class HudState
{
public:
    explicit HudState(City& city) : _city(city) {}

    void clearByUi(bool isShow = false); ///< the whole HUD

    void refreshData();
    void refreshPH();
    void refreshPHInfo();
    void refreshNowSp();
    void refreshAchieveData();
    void refreshShowMail();
    void refreshActivityStatus();
    void refreshSkillBt();
    void refreshDaily(bool flag);
    void refreshOffline();
    void initRedDot();
    void changeRedDot();
    void visibleRedDot(); ///< the player has seen the red dot; it stays hidden until his next level
    void showChatNum();
    void hideChatNum();
    void checkDownloadButton();
    void chapterExplain();

    // The preview of the next function
    void changeOpenLvBtn();
    void showOpenLv();

    void showRaidTrial(); ///< after each change of street: shows the HUD for dungeons or for the town
    void showSuperRaid();
    void deleteGo(); ///< removes the arrow to the next street
    void initAutomaticBt();
    void changeAutomaticBt();

private:
    void initTraGo();

    City& _city;
    Weak<Container> _goRight;
};

} // namespace city
