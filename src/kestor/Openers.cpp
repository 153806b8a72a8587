// Every window opens through here.
#include "data/Common.h"
#include "data/Inter.h"
#include "kestor/Kestor.h"
#include "native/update/UpdateManager.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Story.h"

#include <algorithm>

static void show(Kestor& main, const WindowRow& row, const Value& arguments)
{
    bool wasLocked = Common::isLockUI;
    if (row.lock != Lock::None) Common::isLockUI = true;
    Ref<BaseUI> window = WindowMaker::makeWindow(row.layout, arguments);
    if (!window) return void(Common::isLockUI = wasLocked);
    row.slot->set(window);
    main.root()->add(window);
}

void Kestor::open(const char* layout, std::initializer_list<Value> arguments)
{
    const WindowRow& row = *windowRow(layout);
    if (!root() || *row.slot || (row.lock == Lock::Honour && Common::isLockUI)) return;
    show(*this, row, Value::list(arguments));
}

static Value callback(Kestor::Call call) { return call ? Value(make<Callback>(std::move(call))) : Value(); }

static bool hasPetButton()
{
    for (const Value& button : Common::buttonList)
        if (button["BackgroundId"].toInt() == 9 && button["Name"].text() == "goToPet") return true;
    return false;
}

void Kestor::openRoleWindow(int roleId, int equipId, int state) { open("Role", {roleId, equipId, state}); }
void Kestor::openSkillWindow(int chooseRoleId, int chooseSkill, bool isShowfinger)
{
    open("Skill", {chooseRoleId, chooseSkill, isShowfinger});
}
void Kestor::openDoubleHitWindow() { open("DoubleHit"); }
void Kestor::openTeamWindow() { open("Team"); }
void Kestor::openBigMapWindow(bool isShowWorld, int cityId, int chapterId, int state)
{
    open("BigMap", {isShowWorld, cityId, chapterId, state});
}
void Kestor::openRaidWindow(bool isNeedNewGuide, int chooseRaid) { open("Raid", {isNeedNewGuide, chooseRaid}); }
void Kestor::openTowerWindow() { open("Tower"); }
void Kestor::openMazeWindow() { open("Maze"); }
void Kestor::openBattleReportWindow(int isWin, int maxHitNum, bool isTrialLast, bool isMyTownLive, int myTownNowHp,
                                    int myTownMaxHp, const std::string& guildStr, const std::string& skillNotes)
{
    open("BattleReport", {isWin, maxHitNum, isTrialLast, isMyTownLive, myTownNowHp, myTownMaxHp, guildStr, skillNotes});
}
void Kestor::openTeamBattleReportWindow() { open("TeamBattleReport"); }
void Kestor::openArenaWindow(bool isCloseWin, int sort) { open("Arena", {isCloseWin, sort}); }
void Kestor::openRankWindow() { open("Rank"); }
void Kestor::openBagWindow(int firstChoose, int) { open("Bag", {firstChoose}); }
void Kestor::openEquipShopWindow(int chooseSort) { open("EquipShop", {chooseSort}); }
void Kestor::openFashionShopWindow() { open("Fashionshop"); }
void Kestor::openTreasureWindow() { open("Treasure"); }
void Kestor::openMoneyTreeWindow(int) { open("MoneyTree", {0}); }
void Kestor::openVipWindow(bool isOpenFristWin) { isOpenFristWin && !Common::vipLv ? openFirstWindow() : open("Vip"); }
void Kestor::openVipUpGradeWindow(int beforeLv, int afterLv) { open("VipUpGrade", {beforeLv, afterLv}); }
void Kestor::openCookWindow() { open("Alchemy"); }
void Kestor::openCardWindow(int sort) { open("Card", {sort}); }
void Kestor::openPetWindow() { hasPetButton() ? open("Pet") : alertMessage(Inter::City_LvNotOpen); }
void Kestor::openPetStoreWindow() { open("PetStore"); }
void Kestor::openMagicWindow() { open("Magic"); }
void Kestor::openForceWindow() { open("Force"); }
void Kestor::openFeedWindow() { open("Feed"); }
void Kestor::openGuideWindow(const std::string& tipType, const Value& guideData, std::function<void(int way)> callBack)
{
    Value call;
    if (callBack) call = make<Callback>([callBack](const Value& way) { callBack(way.toInt()); });
    open("Guide", {tipType, guideData, call});
}
void Kestor::openHelperWindow(int sortId) { open("Helper", {sortId}); }
void Kestor::openDailyWindow() { open("Daily"); }
void Kestor::openAchieveWindow() { open("Achieve"); }
void Kestor::openNewssignWindow() { open("Newssign"); }
void Kestor::openPhysicalWindow() { open("Physical"); }
void Kestor::openFirstWindow() { open("First"); }
void Kestor::openbecomestrongWindow() { open("Becomestrong"); }
void Kestor::openOfflineExpWindow() { open("OfflineExp"); }
void Kestor::openActivitiesWindow(unsigned openSubWindow) { open("Activities", {openSubWindow}); }
void Kestor::openGuildWindow(int state) { open("Guild", {state}); }
void Kestor::openGuild3Window() { open("Guild3"); }
void Kestor::openEmployWindow(int state, int checkPointId) { open("Employ", {state, checkPointId}); }
void Kestor::openChatWindow() { open("Chat"); }
void Kestor::openMailWindow() { open("Mail"); }
void Kestor::openTeamNameWindow() { open("TeamName"); }
void Kestor::openSettingWindow() { open("Setting"); }
void Kestor::openTipBox(const std::string& message, Call callback_, Call cancelCallBack, bool isAllowClose,
                        bool isShowCanel, int state)
{
    open("TipBox", {message, callback(std::move(callback_)), callback(std::move(cancelCallBack)), isAllowClose,
                    isShowCanel, state});
}

void Kestor::closeAllWinodws()
{
    static const auto rows = [] {
        std::vector<WindowRow> rows;
        for (const WindowRow& row : windowRows())
            if (row.closeOrder) rows.push_back(row);
        std::sort(rows.begin(), rows.end(), [](auto& a, auto& b) { return a.closeOrder < b.closeOrder; });
        return rows;
    }();
    for (const WindowRow& row : rows)
        if (*row.slot && !(row.slot == &Common::fashionshopWin && Common::newGuideSortId == 21))
            Ref<BaseUI>(row.slot->window())->closeWin(); // it may have more to do once its slot has let go
    UpdateManager::updateManager().closeUpdateWindow();
}

// The two windows that stay when others open -------------------------------------------------------------

void Kestor::openStoryWindow(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin)
{
    closeAllWinodws();
    if (!Common::storyWin) return open("Story", {taskId, talkType, npcId, arr, isGoNextStory, isHoldWin});
    if (Common::storyWin->_isLoadFinish)
        return Common::storyWin->initDataPub(taskId, talkType, npcId, arr, isGoNextStory, isHoldWin);
    after(this, 500ms, [=, this] { openStoryWindow(taskId, talkType, npcId, arr, isGoNextStory, isHoldWin); });
}

void Kestor::setNewGuideWindowTop(Call onEnd, Call onCompeteFunc, int state)
{
    if (!root() || (Common::step == 0 && Common::newGuideSortId == 1)) return;
    if (Common::newGuideWin)
        root()->add(Common::newGuideWin.window());
    else
        open("NewGuide", {callback(std::move(onEnd)), callback(std::move(onCompeteFunc)), state});
    if (Common::teamNameWin) root()->add(Common::teamNameWin.window());
}

void Kestor::openLoginGuide()
{
    if (Common::step > 0) return setNewGuideWindowTop();
    Common::newGuideSortId = 0;
}
