/*
 * Decides whether the stage takes touches, fits components to the screen, opens confirmation boxes
 * and sends the reconnect request. Two things govern touches: the flag `_isActivate` and whether a
 * NativeConfirm is open. isActivate() works out the answer afresh at each call, but the stage
 * knows only what refreshTouches() last told it. A box goes from createNativeConfirm() through
 * addNativeComonent(), which adds it here and has changeSize() fit it when it reports a resize.
 * Sizes and ids are read from the shared fields of Common, so these must be filled before the
 * methods are used.
 */
#include "Kestor.h"

#include "common/Common.h"
#include "common/DataSendPack.h"
#include "component/natives/NativeConfirm.h"
#include "platform/display/Screen.h"
#include "scene/GpuStage.h"
#include "scene/MainRender.h"

Kestor::Kestor() = default;

// An open box wins over the flag: with `_isActivate` true and one NativeConfirm open the answer is
// false, and it becomes true again when the last box is gone, without a call of setIsActivate().
bool Kestor::isActivate() const { return _isActivate && !NativeConfirm::isAnyOpen(); }

// Stores the wish, then passes on the result, which can differ: setIsActivate(true) while a box is
// open still makes the stage untouchable. The flag has to be set first, because refreshTouches()
// reads it through isActivate().
void Kestor::setIsActivate(bool active)
{
    _isActivate = active;
    refreshTouches();
}

// Has to run after everything that can change isActivate(), thus also after a confirmation box
// opens or closes, since the stage isn't asked again by itself.
void Kestor::refreshTouches()
{
    // Stage and renderer may both be null, and then nothing is passed on. The flag keeps its
    // value, so a renderer that is made later learns the state with the next call.
    if (Common::gpuStage && Common::gpuStage->mainRender) Common::gpuStage->mainRender->setTouchable(isActivate());
}

// Gives the component the full width of the screen, a height in the proportions of
// Common::screenWidth to Common::screenHeight, and a place in the vertical middle.
void Kestor::changeSize(Node* component)
{
    Screen& screen = Screen::instance();
    // With a design of 900 x 600 and a screen 1200 wide, the height is 1200 * 600 / 900 = 800.
    // Common::screenWidth is the divisor and must not be 0.
    double height = screen.fullWidth() * Common::screenHeight / Common::screenWidth;
    component->setWidth(screen.fullWidth());
    component->setHeight(height);
    // Half of what is left over goes above the component: on a screen 1000 high, a height of 800
    // gives y = 100. On a screen 700 high y is -50, so the component sticks out by 50 at the top
    // and at the bottom.
    component->setY((screen.fullHeight() - height) / 2);
    // Comes last, so that whoever listens to "change" finds the new width, height and y together.
    component->dispatch("change");
}

// The box is already added to this container when the caller gets it. The result is a plain
// pointer, which doesn't keep the box alive: code that holds it for longer must make sure that the
// box still exists.
NativeConfirm* Kestor::createNativeConfirm(const std::string& title, const std::string& content, unsigned buttonFlag)
{
    auto box = make<NativeConfirm>(title, content, buttonFlag);
    addNativeComonent(box);
    return box;
}

void Kestor::addNativeComonent(Container* component)
{
    add(component);
    // The size is not set at once but on the component's "resize" event. The listener is
    // registered with `once`, so it serves a single resize; to fit the component again later, call
    // changeSize() directly. The lambda keeps a plain pointer, which is enough because the
    // component itself sends the event.
    once(component, "resize", this, [this, component] { changeSize(component); });
}

void Kestor::addLoading() { notBuilt("Kestor::addLoading"); }
void Kestor::removeLoading() { notBuilt("Kestor::removeLoading"); }
void Kestor::removeBg() { notBuilt("Kestor::removeBg"); }
void Kestor::startStory(const std::string& storyName, Call callBack, const std::string& musicName)
{
    notBuilt("Kestor::startStory");
}
void Kestor::getSettingInfo() { notBuilt("Kestor::getSettingInfo"); }
void Kestor::setSettingInfo() { notBuilt("Kestor::setSettingInfo"); }
void Kestor::setAiState() { notBuilt("Kestor::setAiState"); }
void Kestor::musicEnable(bool enable) { notBuilt("Kestor::musicEnable"); }
void Kestor::getUserInfo(const Value& info) { notBuilt("Kestor::getUserInfo"); }
void Kestor::loadingFinish() { notBuilt("Kestor::loadingFinish"); }
void Kestor::updatePhase(int newPhase, bool openAlways, bool notAlert) { notBuilt("Kestor::updatePhase"); }
void Kestor::backLogin() { notBuilt("Kestor::backLogin"); }
void Kestor::switchAcount() { notBuilt("Kestor::switchAcount"); }
void Kestor::connetSuccess() { notBuilt("Kestor::connetSuccess"); }
void Kestor::sendReConnect()
{
    // The values are told apart by their position, so their order is part of the message. User,
    // street and server are taken from Common at the moment of the call and must still be those of
    // the session that is to go on.
    DataSendPack::SendData(10099, Common::userId, Common::streetId, ",,,,", Common::serverId, _timeRub);
}
void Kestor::requetStart() { notBuilt("Kestor::requetStart"); }
void Kestor::requetStop() { notBuilt("Kestor::requetStop"); }
void Kestor::dataReceive(int code, const Value& body) { notBuilt("Kestor::dataReceive"); }
void Kestor::getItem(const Value& goods) { notBuilt("Kestor::getItem"); }
void Kestor::refreshDaily(const Value& tasks) { notBuilt("Kestor::refreshDaily"); }
void Kestor::showCarToon(const std::string& text) { notBuilt("Kestor::showCarToon"); }
void Kestor::showRunLabel(const Value& body) { notBuilt("Kestor::showRunLabel"); }
void Kestor::refreshPower(int oldPower) { notBuilt("Kestor::refreshPower"); }
void Kestor::openFunctionByLv(const Value& hero) { notBuilt("Kestor::openFunctionByLv"); }
void Kestor::openSkillByLv(const Value& hero) { notBuilt("Kestor::openSkillByLv"); }
void Kestor::refreshContorl(const std::string& ids) { notBuilt("Kestor::refreshContorl"); }
void Kestor::openCity() { notBuilt("Kestor::openCity"); }
void Kestor::openBattle(int battleType, int npcId, int minMap, int maxMap, int storyUserTaskId, int storyNowStep,
                        int targetStreetId, const std::string& roleStr, const std::string& myroleStr)
{
    notBuilt("Kestor::openBattle");
}
void Kestor::openParkour(int chapterId) { notBuilt("Kestor::openParkour"); }
void Kestor::openStoryWindow(int taskId, int talkType, int npcId, const Value& arr, bool isGoNextStory, bool isHoldWin)
{
    notBuilt("Kestor::openStoryWindow");
}
void Kestor::changeWinMovie(bool isLoading) { notBuilt("Kestor::changeWinMovie"); }
void Kestor::removeWinMovie() { notBuilt("Kestor::removeWinMovie"); }
void Kestor::addTowerMovie() { notBuilt("Kestor::addTowerMovie"); }
void Kestor::removeTowerMovie() { notBuilt("Kestor::removeTowerMovie"); }
void Kestor::setNewGuideWindowTop(Call onEnd, Call onCompeteFunc, int state)
{
    notBuilt("Kestor::setNewGuideWindowTop");
}
void Kestor::openLoginGuide() { notBuilt("Kestor::openLoginGuide"); }
void Kestor::alertMessage(const std::string& text) { notBuilt("Kestor::alertMessage"); }
void Kestor::openTipBox(const std::string& message, Call callback, Call cancelCallBack, bool isAllowClose,
                        bool isShowCanel, int state)
{
    notBuilt("Kestor::openTipBox");
}
void Kestor::closeAllWinodws() { notBuilt("Kestor::closeAllWinodws"); }
void Kestor::openRoleWindow(int roleId, int equipId, int state) { notBuilt("Kestor::openRoleWindow"); }
void Kestor::openSkillWindow(int chooseRoleId, int chooseSkill, bool isShowfinger)
{
    notBuilt("Kestor::openSkillWindow");
}
void Kestor::openDoubleHitWindow() { notBuilt("Kestor::openDoubleHitWindow"); }
void Kestor::openTeamWindow() { notBuilt("Kestor::openTeamWindow"); }
void Kestor::openBigMapWindow(bool isShowWorld, int cityId, int chapterId, int state)
{
    notBuilt("Kestor::openBigMapWindow");
}
void Kestor::openRaidWindow(bool isNeedNewGuide, int chooseRaid) { notBuilt("Kestor::openRaidWindow"); }
void Kestor::openTowerWindow() { notBuilt("Kestor::openTowerWindow"); }
void Kestor::openMazeWindow() { notBuilt("Kestor::openMazeWindow"); }
void Kestor::openBattleReportWindow(int isWin, int maxHitNum, bool isTrialLast, bool isMyTownLive, int myTownNowHp,
                                    int myTownMaxHp, const std::string& guildStr, const std::string& skillNotes)
{
    notBuilt("Kestor::openBattleReportWindow");
}
void Kestor::openTeamBattleReportWindow() { notBuilt("Kestor::openTeamBattleReportWindow"); }
void Kestor::openArenaWindow(bool isCloseWin, int sort) { notBuilt("Kestor::openArenaWindow"); }
void Kestor::openRankWindow() { notBuilt("Kestor::openRankWindow"); }
void Kestor::openBagWindow(int firstChoose, int goodsId) { notBuilt("Kestor::openBagWindow"); }
void Kestor::openEquipShopWindow(int chooseSort) { notBuilt("Kestor::openEquipShopWindow"); }
void Kestor::openFashionShopWindow() { notBuilt("Kestor::openFashionShopWindow"); }
void Kestor::openTreasureWindow() { notBuilt("Kestor::openTreasureWindow"); }
void Kestor::openMoneyTreeWindow(int showIndex) { notBuilt("Kestor::openMoneyTreeWindow"); }
void Kestor::openVipWindow(bool isOpenFristWin) { notBuilt("Kestor::openVipWindow"); }
void Kestor::openVipUpGradeWindow(int beforeLv, int afterLv) { notBuilt("Kestor::openVipUpGradeWindow"); }
void Kestor::openCookWindow() { notBuilt("Kestor::openCookWindow"); }
void Kestor::openCardWindow(int sort) { notBuilt("Kestor::openCardWindow"); }
void Kestor::openPetWindow() { notBuilt("Kestor::openPetWindow"); }
void Kestor::openPetStoreWindow() { notBuilt("Kestor::openPetStoreWindow"); }
void Kestor::openMagicWindow() { notBuilt("Kestor::openMagicWindow"); }
void Kestor::openForceWindow() { notBuilt("Kestor::openForceWindow"); }
void Kestor::openFeedWindow() { notBuilt("Kestor::openFeedWindow"); }
void Kestor::openGuideWindow(const std::string& tipType, const Value& guideData, Call callBack)
{
    notBuilt("Kestor::openGuideWindow");
}
void Kestor::openHelperWindow(int sortId) { notBuilt("Kestor::openHelperWindow"); }
void Kestor::openDailyWindow() { notBuilt("Kestor::openDailyWindow"); }
void Kestor::openAchieveWindow() { notBuilt("Kestor::openAchieveWindow"); }
void Kestor::openNewssignWindow() { notBuilt("Kestor::openNewssignWindow"); }
void Kestor::openPhysicalWindow() { notBuilt("Kestor::openPhysicalWindow"); }
void Kestor::openFirstWindow() { notBuilt("Kestor::openFirstWindow"); }
void Kestor::openbecomestrongWindow() { notBuilt("Kestor::openbecomestrongWindow"); }
void Kestor::openOfflineExpWindow() { notBuilt("Kestor::openOfflineExpWindow"); }
void Kestor::openActivitiesWindow(unsigned openSubWindow) { notBuilt("Kestor::openActivitiesWindow"); }
void Kestor::openGuildWindow(int state) { notBuilt("Kestor::openGuildWindow"); }
void Kestor::openGuild3Window() { notBuilt("Kestor::openGuild3Window"); }
void Kestor::openEmployWindow(int state, int checkPointId) { notBuilt("Kestor::openEmployWindow"); }
void Kestor::openChatWindow() { notBuilt("Kestor::openChatWindow"); }
void Kestor::openMailWindow() { notBuilt("Kestor::openMailWindow"); }
void Kestor::openTeamNameWindow() { notBuilt("Kestor::openTeamNameWindow"); }
void Kestor::openSettingWindow() { notBuilt("Kestor::openSettingWindow"); }
