/*
 * Implements the calls on the town scene so that each passes its own qualified name to notBuilt().
 * The calls share no state and need no order: arguments aren't forwarded, and the methods touch
 * none of the fields of City. Methods with a result return a fixed value afterwards, a default
 * Point for the positions and false for the gift question.
 */
#include "module/City.h"

#include "common/Windows.h"

// The same string goes to windowRow() in the texture error reports of TextureUploader.cpp.
City::City() : BaseUI("City", false) {}

// The text is a plain literal, so renaming a method doesn't change it.
void City::refreshPH() { notBuilt("City::refreshPH"); }
void City::refreshPHInfo() { notBuilt("City::refreshPHInfo"); }
void City::refreshNowSp() { notBuilt("City::refreshNowSp"); }
void City::refreshStrengthenTimer() { notBuilt("City::refreshStrengthenTimer"); }
void City::refreshAchieveData() { notBuilt("City::refreshAchieveData"); }
void City::refreshMailData() { notBuilt("City::refreshMailData"); }
void City::refreshShowMail() { notBuilt("City::refreshShowMail"); }
void City::refreshActivityStatus() { notBuilt("City::refreshActivityStatus"); }
void City::refreshSkillBt() { notBuilt("City::refreshSkillBt"); }
void City::changeRedDot() { notBuilt("City::changeRedDot"); }
void City::refreshButtonBox() { notBuilt("City::refreshButtonBox"); }
void City::refreshDaily(bool flag) { notBuilt("City::refreshDaily"); }
void City::showChatNum() { notBuilt("City::showChatNum"); }
void City::checkDownloadButton() { notBuilt("City::checkDownloadButton"); }
void City::openDownloadWindow() { notBuilt("City::openDownloadWindow"); }
void City::changeOpenLvBtn() { notBuilt("City::changeOpenLvBtn"); }
void City::showEquipPick(const Value& equips) { notBuilt("City::showEquipPick"); }
void City::getNew() { notBuilt("City::getNew"); }
void City::getNewNoGuide() { notBuilt("City::getNewNoGuide"); }
void City::hideOtherHero() { notBuilt("City::hideOtherHero"); }
// The id isn't part of the text: worldJump(1) and worldJump(2) pass the same string.
void City::worldJump(int cityLayoutId) { notBuilt("City::worldJump"); }
void City::sendExitRaid() { notBuilt("City::sendExitRaid"); }
void City::sendGetRoleAgain() { notBuilt("City::sendGetRoleAgain"); }
void City::stopGather() { notBuilt("City::stopGather"); }
void City::uiButtonDo(const Touch* touch, const std::string& name) { notBuilt("City::uiButtonDo"); }
// GuideHooks::coverBoxPos() passes the same string, so the text alone doesn't tell which of the
// two was called.
Point City::coverBoxPos() const
{
    notBuilt("City::coverBoxPos");
    return {};
}
Point City::topBoxPos() const
{
    notBuilt("City::topBoxPos");
    return {};
}
Point City::box1Pos() const
{
    notBuilt("City::box1Pos");
    return {};
}
Point City::box2Pos() const
{
    notBuilt("City::box2Pos");
    return {};
}
void City::taskNew(const Touch* touch) { notBuilt("City::taskNew"); }
void City::showButton(bool show) { notBuilt("City::showButton"); }
void City::chooseTaskByNew() { notBuilt("City::chooseTaskByNew"); }
void City::sendGoFightByNew(int battleId) { notBuilt("City::sendGoFightByNew"); }
void City::readyCloseWin() { notBuilt("City::readyCloseWin"); }
void City::storyTimerStart(int ms) { notBuilt("City::storyTimerStart"); }
bool City::hasOnlineGift() const
{
    notBuilt("City::hasOnlineGift");
    // The answer is fixed and doesn't change after nextOnlineGift().
    return false;
}
void City::nextOnlineGift() { notBuilt("City::nextOnlineGift"); }
