// What the town's buttons open. Most of them do nothing while the loading mask is shown.
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kestor/Places.h"
#include "kit/GuideRows.h"
#include "native/update/UpdateInfo.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/adventure/maze/Maze.h"
#include "windows/adventure/raid/Raid.h"
#include "windows/adventure/Rank.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/bonus/Card.h"
#include "windows/bonus/Feed.h"
#include "windows/bonus/Force.h"
#include "windows/bonus/Magic.h"
#include "windows/bonus/Pet.h"
#include "windows/bonus/PetStore.h"
#include "windows/events/Activities.h"
#include "windows/events/Panels.h"
#include "windows/goals/Achieve.h"
#include "windows/goals/Daily.h"
#include "windows/goals/First.h"
#include "windows/goals/Helper.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/OfflineExp.h"
#include "windows/goals/Physical.h"
#include "windows/goods/Bag.h"
#include "windows/goods/MoneyTree.h"
#include "windows/goods/Shop.h"
#include "windows/goods/Treasure.h"
#include "windows/goods/Vip.h"
#include "windows/heroes/DoubleHit.h"
#include "windows/heroes/role/Role.h"
#include "windows/heroes/skill/Skill.h"
#include "windows/heroes/Team.h"
#include "windows/Setting.h"
#include "windows/social/Chat.h"
#include "windows/social/guild/Guild.h"
#include "windows/social/Mail.h"

// Borrowed from Common without a null check, so whatever uses it below, isClear() included, needs
// Common::gameMain to be set.
static Kestor* controller() { return Common::gameMain.get(); }
static bool isClear() { return !controller()->_mask; }

// The simple openers share this form. A press while the mask is up is dropped and not kept for
// later, so the player has to press again once the mask has gone.
void City::openActWin()
{
    if (isClear()) openActivitiesWindow();
}
void City::openAchieve()
{
    if (isClear()) openAchieveWindow();
}
void City::openBag()
{
    if (isClear()) openBagWindow();
}
void City::openBtSystem()
{
    if (isClear()) openSettingWindow();
}
void City::openCard()
{
    if (isClear()) openCardWindow();
}
void City::openDaily()
{
    if (isClear()) openDailyWindow();
}
void City::openFeedWin()
{
    if (isClear()) openFeedWindow();
}
void City::openFirstGift()
{
    if (isClear()) openFirstWindow();
}
void City::openForceWin()
{
    if (isClear()) openForceWindow();
}
void City::openGuildWin()
{
    if (isClear()) openGuildWindow();
}
void City::openHelper()
{
    if (isClear()) openHelperWindow();
}
void City::openMagicBox()
{
    if (isClear()) openMagicWindow();
}
void City::openMailWin()
{
    if (isClear()) openMailWindow();
}
void City::openMazeWin()
{
    if (isClear()) openMazeWindow();
}
void City::openMoneyTree()
{
    if (isClear()) openMoneyTreeWindow();
}
void City::openRank()
{
    if (isClear()) openRankWindow();
}
void City::openShopWin()
{
    if (isClear()) openEquipShopWindow();
}
// Unlike the openers above, this one and the next two don't ask isClear(), so they call their
// window's function even while the mask is shown.
void City::openChatWin() { openChatWindow(); }
void City::openDoubleHitWin() { openDoubleHitWindow(); }
void City::openOfflineBox() { openOfflineExpWindow(); }
/// During its lesson the player has no pet yet, so the button opens the catalogue.
void City::openPetWin()
{
    isGuided() && Common::newGuideSortId == NewGuideSort::PetStore ? openPetStoreWindow() : openPetWindow();
}
void City::openTeamWin() { openTeamWindow(); }
void City::openTower() { openTowerWindow(); }
void City::openTreasureWin() { openTreasureWindow(); }
void City::pickTimeGift() { openActivitiesWindow(UI_ONLINE_GIFT_WINDOW); }
void City::openChannelEntry() {}

void City::automatic() { jobs->autoWalk.changeAiState(); }
void City::talkToNpc() { jobs->meeting.talkToNpc(); }
void City::pickEquip() { jobs->equips.pickEquip(); }
void City::changeButton() { jobs->bar.changeButton(); }
void City::openBtGroup()
{
    if (isClear()) jobs->bar.openBtGroup();
}
void City::openBtGroup2()
{
    if (isClear()) jobs->bar.openBtGroup2();
}

/// Whether the function is available; if not, tells the player why.
static bool isOpen(const Node* button, const char* refusal)
{
    // The button's visibility stands for whether the function is open, so code that shows a button
    // also unlocks its window. A hidden button brings the refusal, mask or not; a visible one
    // under the mask gives false without a word; a visible one without the mask gives true.
    if (button->visible()) return isClear();
    controller()->alertMessage(refusal);
    return false;
}

void City::openRaidWin() { openRaidWin2(); }

void City::openRaidWin2(int chooseRaid)
{
    if (isOpen(_raidBt, Inter::City_RaidNotOpen)) openRaidWindow(chooseRaid);
}

void City::openVipWin()
{
    if (isOpen(_vipBt, Inter::City_VipNotOpen)) openVipWindow(false);
}

void City::openSkill()
{
    if (isOpen(_skillBt, Inter::City_RaidNotOpen)) openSkillWindow();
    _skillBt->hideTip();
    jobs->hud.visibleRedDot();
}

void City::openRole()
{
    if (isClear()) openRoleWindow();
    _roleBt1->hideTip();
}

void City::openPvpWin()
{
    if (isClear()) openArenaWindow();
    // Pressing the button completes the lesson with this id. The guide window is tested first
    // because it may be null.
    if (Common::newGuideWin && Common::newGuideSortId == NewGuideSort::Pvp) Common::newGuideWin->finish();
}

void City::openRecastingWin()
{
    // The function counts as open once its button's row is in the list; group number and name both
    // have to match. The first match goes to the place and returns, so the refusal below is
    // reached only when no row fits.
    for (const Value& row : Common::otherbuttonList)
        if (row["BackgroundId"].toInt() == 4 && row["Name"].text() == "btn_recastBt") return goTo(Place::Recast);
    controller()->alertMessage(Inter::City_LvNotOpen);
}

void City::openDownWin() { openDownloadWindow(); }
void City::openDownloadWindow() { controller()->jobs->updates.updatePhase(Common::updateInfo->accountPhase, true); }

void City::openFatigueInfo() { _fatigueInfoBox->setVisible(true); }

void City::openBuyFatigueBox()
{
    _fatigueInfoBox->setVisible(false);
    openPhysicalWindow();
}

void City::openLvUi()
{
    jobs->hud.showOpenLv();
    _openLvUiBox->setScale(1);
}

void City::openFunctionClose() { _openLv->setVisible(false); }

void City::openFunctionGoto()
{
    // Selects the first task, or -1 if the list has no collection yet or an empty one. The pointer
    // is tested before size(), which couldn't be called on null.
    _taskList->setSelectedIndex(_taskList->collection() && _taskList->collection()->size() ? 0 : -1);
    _openLv->setVisible(false);
}

// Ways out of the street --------------------------------------------------------------------------

void City::openBigMap()
{
    // In a trial or outside the towns the player is told why the map stays closed. In the street
    // without a map, or under the mask, the press is dropped silently.
    if (Common::series == Series::Trial || Common::isCityOut) return controller()->alertMessage(Inter::City_isOut);
    if (Common::streetId != city::kStreetWithoutMap && isClear()) openBigMapWindow();
}

void City::mapBackCity()
{
    if (Common::newGuideWin) Common::newGuideWin->closeWin();
    controller()->openTipBox(Inter::City_IsBackCity, [] {
        // The answer may come much later than the question. By then a mask may be up or the town
        // may be gone, so both are tested here, and the town is taken from Common instead of a
        // captured this.
        if (!isClear() || !Common::cityWin) return;
        Common::mainUIWin->outElite();
        Common::cityWin->jobs->streets.worldJump(city::chapterPlace());
    });
}

void City::outRaid()
{
    // Has to come before Common::series is tested, since that test decides whether the player is
    // asked first or leaves at once.
    if (city::chapterPlace() == city::kDungeonWithoutWay) Common::endSeries(Series::Trial);
    if (Common::series == Series::Trial)
        return controller()->openTipBox(Inter::City_IsMatJump, [] {
            // A trial ends with its report, and this branch sends no exit request; sendExitRaid()
            // belongs to the other way out, which doesn't ask.
            openBattleReportWindow(0, battle::kLeftTrial);
            if (Common::cityWin) Common::cityWin->_pickEquipBox->setVisible(false);
        });
    _pickEquipBox->setVisible(false);
    jobs->protocol.sendExitRaid();
    Common::mainUIWin->jobs->lineup.changeBattleReset();
}
