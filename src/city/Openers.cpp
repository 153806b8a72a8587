// What the town's buttons open. While the mask of a scene change stands, most of them do nothing.
#include "city/AutoWalk.h"
#include "city/ButtonBar.h"
#include "city/City.h"
#include "city/EquipBox.h"
#include "city/HudState.h"
#include "city/Streets.h"
#include "city/TaskList.h"
#include "data/Common.h"
#include "data/Identifiers.h"
#include "data/Inter.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "native/update/UpdateInfo.h"
#include "windows/goals/NewGuide.h"

constexpr unsigned kOnlineGiftPanel = 1024;

static Kestor* controller() { return Common::gameMain.get(); }
static bool isClear() { return !controller()->_mask; }
template <class... Args> static void open(void (Kestor::*window)(Args...), std::type_identity_t<Args>... args)
{
    if (isClear()) (controller()->*window)(args...);
}

void City::openActWin() { open(&Kestor::openActivitiesWindow, 0); }
void City::openAchieve() { open(&Kestor::openAchieveWindow); }
void City::openBag() { open(&Kestor::openBagWindow, 2, 0); }
void City::openBtSystem() { open(&Kestor::openSettingWindow); }
void City::openCard() { open(&Kestor::openCardWindow, 0); }
void City::openDaily() { open(&Kestor::openDailyWindow); }
void City::openFeedWin() { open(&Kestor::openFeedWindow); }
void City::openFirstGift() { open(&Kestor::openFirstWindow); }
void City::openForceWin() { open(&Kestor::openForceWindow); }
void City::openGuildWin() { open(&Kestor::openGuildWindow, 0); }
void City::openHelper() { open(&Kestor::openHelperWindow, 1); }
void City::openMagicBox() { open(&Kestor::openMagicWindow); }
void City::openMailWin() { open(&Kestor::openMailWindow); }
void City::openMazeWin() { open(&Kestor::openMazeWindow); }
void City::openMoneyTree() { open(&Kestor::openMoneyTreeWindow, 0); }
void City::openRank() { open(&Kestor::openRankWindow); }
void City::openShopWin() { open(&Kestor::openEquipShopWindow, 0); }
void City::openChatWin() { controller()->openChatWindow(); }
void City::openDoubleHitWin() { controller()->openDoubleHitWindow(); }
void City::openOfflineBox() { controller()->openOfflineExpWindow(); }
void City::openPetWin() { controller()->openPetWindow(); }
void City::goToPetStore() { controller()->openPetStoreWindow(); }
void City::openTeamWin() { controller()->openTeamWindow(); }
void City::openTower() { controller()->openTowerWindow(); }
void City::openTreasureWin() { controller()->openTreasureWindow(); }
void City::pickTimeGift() { controller()->openActivitiesWindow(kOnlineGiftPanel); }
void City::openChannelEntry() {}

void City::automatic() { _autoWalk->changeAiState(); }
void City::talkToNpc() { _tasks->talkToNpc(); }
void City::pickEquip() { _equips->pickEquip(); }
void City::changeButton() { _bar->changeButton(); }
void City::openBtGroup()
{
    if (isClear()) _bar->openBtGroup();
}
void City::openBtGroup2()
{
    if (isClear()) _bar->openBtGroup2();
}

/// Tells why when the feature is still to come.
static bool isOpen(const Node* button, const char* refusal)
{
    if (button->visible()) return isClear();
    controller()->alertMessage(refusal);
    return false;
}

void City::openRaidWin() { openRaidWin2(); }

void City::openRaidWin2(bool isNeedNewGuide, int chooseRaid)
{
    if (isOpen(_raidBt, Inter::City_RaidNotOpen)) controller()->openRaidWindow(isNeedNewGuide, chooseRaid);
}

void City::openVipWin()
{
    if (isOpen(_vipBt, Inter::City_VipNotOpen)) controller()->openVipWindow(false);
}

void City::openSkill()
{
    if (isOpen(_skillBt, Inter::City_RaidNotOpen)) controller()->openSkillWindow();
    _skillBt->hideTip();
}

void City::openRole()
{
    if (isClear()) controller()->openRoleWindow();
    _roleBt1->hideTip();
}

void City::openPvpWin()
{
    if (isClear()) controller()->openArenaWindow();
    if (Common::newGuideWin && Common::newGuideSortId == NewGuideSort::Pvp) Common::newGuideWin->closeWin();
}

void City::openRecastingWin()
{
    for (const Value& row : Common::otherbuttonList)
        if (row["BackgroundId"].toInt() == 4 && row["Name"].text() == "btn_recastBt")
            return controller()->openRoleWindow(1, 0, 3);
    controller()->alertMessage(Inter::City_LvNotOpen);
}

void City::openDownWin() { openDownloadWindow(); }
void City::openDownloadWindow() { controller()->updatePhase(Common::updateInfo->accountPhase, true); }

void City::openFatigueInfo() { _fatigueInfoBox->setVisible(true); }

void City::openBuyFatigueBox()
{
    _fatigueInfoBox->setVisible(false);
    controller()->openPhysicalWindow();
}

void City::openLvUi()
{
    _hud->showOpenLv();
    _openLvUiBox->setScale(1);
}

void City::openFunctionClose() { _openLv->setVisible(false); }

void City::openFunctionGoto()
{
    _taskList->setSelectedIndex(_taskList->collection() && _taskList->collection()->size() ? 0 : -1);
    _openLv->setVisible(false);
}

// Ways out of the street --------------------------------------------------------------------------

void City::openBigMap()
{
    if (Common::isTrialRaid || Common::isCityOut) return controller()->alertMessage(Inter::City_isOut);
    if (Common::streetId != city::kStreetWithoutMap && isClear()) controller()->openBigMapWindow();
}

void City::mapBackCity()
{
    if (Common::newGuideWin) Common::newGuideWin->closeWin();
    controller()->openTipBox(Inter::City_IsBackCity, [] {
        if (!isClear() || !Common::cityWin) return;
        Common::mainUIWin->outElite();
        Common::cityWin->worldJump(city::chapterPlace());
    });
}

void City::outRaid()
{
    if (city::chapterPlace() == city::kDungeonWithoutWay) Common::isTrialRaid = false;
    if (Common::isTrialRaid)
        return controller()->openTipBox(Inter::City_IsMatJump, [] {
            controller()->openBattleReportWindow(0, -1);
            if (Common::cityWin) Common::cityWin->_pickEquipBox->setVisible(false);
        });
    _pickEquipBox->setVisible(false);
    sendExitRaid();
    Common::mainUIWin->changeBattleReset();
}
