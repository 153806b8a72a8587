#pragma once

#include "platform/base/Value.h"

class City;

namespace city
{

/// Keeps what the HUD shows true: balances, stamina, marks, the next function, dungeon modes, gifts.
class HudState
{
public:
    explicit HudState(City& city) : _city(city) {}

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
    void showChatNum();
    void hideChatNum();
    void checkDownloadButton();
    void changeOpenLvBtn();
    void showEquipPick(const Value& equips);
    void pickEquip();
    void chapterExplain();

    void initFinger();
    void showFinger();
    void hideFinger();

    void showRaidTrial(); ///< after each street: the dungeon's HUD or the town's
    void deleteGo();      ///< the arrow onward
    void initAutomaticBt();
    void changeAutomaticBt();

    void loadOnlineGift();
    void stopOnlineGift();
    void hideOnlineEntry();
    bool hasOnlineGift() const;
    void nextOnlineGift();

    void clearByUi(bool isShow);

private:
    [[maybe_unused]] City& _city;
};

} // namespace city
