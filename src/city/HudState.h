#pragma once

#include "platform/display/Container.h"

class City;

namespace city
{

constexpr int kDungeonWithoutWay = 1591; ///< `citylayout`: the dungeon there is a single street

/// Whether an entry of the list has this flag.
bool hasAny(const Value& list, const char* flag);

/// Keeps what the HUD shows true: balances, stamina, marks, the next function, the modes of dungeons.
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
    void initRedDot();
    void changeRedDot();
    void visibleRedDot(); ///< seen: it goes until the next level
    void showChatNum();
    void hideChatNum();
    void checkDownloadButton();
    void chapterExplain();

    // The next function to look forward to
    void changeOpenLvBtn();
    void showOpenLv();

    void showRaidTrial(); ///< after each street: the dungeon's HUD or the town's
    void showSuperRaid();
    void deleteGo(); ///< the arrow onward
    void initAutomaticBt();
    void changeAutomaticBt();

private:
    void initTraGo();

    City& _city;
    Weak<Container> _goRight;
};

} // namespace city
