/*
 * Gives each HudState method a body that passes notBuilt() the method's own name under the prefix
 * City::, so refreshPH() passes "City::refreshPH". None of them reads its arguments, uses _city or
 * calls another method of the class, so they share no state and may be called in whatever order.
 * hasOnlineGift() alone has a result to give. City reaches this class through its _hud member, as
 * City::pickEquip() does.
 */
#include "module/city/HudState.h"

#include "common/Windows.h"

namespace city
{

void HudState::refreshData() { notBuilt("City::refreshData"); }
void HudState::refreshPH() { notBuilt("City::refreshPH"); }
void HudState::refreshPHInfo() { notBuilt("City::refreshPHInfo"); }
void HudState::refreshNowSp() { notBuilt("City::refreshNowSp"); }
void HudState::refreshAchieveData() { notBuilt("City::refreshAchieveData"); }
void HudState::refreshShowMail() { notBuilt("City::refreshShowMail"); }
void HudState::refreshActivityStatus() { notBuilt("City::refreshActivityStatus"); }
void HudState::refreshSkillBt() { notBuilt("City::refreshSkillBt"); }
// The flag isn't read, so true and false take the same path.
void HudState::refreshDaily(bool flag) { notBuilt("City::refreshDaily"); }
void HudState::initRedDot() { notBuilt("City::initRedDot"); }
void HudState::changeRedDot() { notBuilt("City::changeRedDot"); }
void HudState::showChatNum() { notBuilt("City::showChatNum"); }
void HudState::hideChatNum() { notBuilt("City::hideChatNum"); }
void HudState::checkDownloadButton() { notBuilt("City::checkDownloadButton"); }
void HudState::changeOpenLvBtn() { notBuilt("City::changeOpenLvBtn"); }
// The list comes by reference and is neither read nor kept, so pickEquip() has nothing to take
// over from this call.
void HudState::showEquipPick(const Value& equips) { notBuilt("City::showEquipPick"); }
void HudState::pickEquip() { notBuilt("City::pickEquip"); }
void HudState::chapterExplain() { notBuilt("City::chapterExplain"); }
void HudState::initFinger() { notBuilt("City::initFinger"); }
void HudState::showFinger() { notBuilt("City::showFinger"); }
void HudState::hideFinger() { notBuilt("City::hideFinger"); }
void HudState::showRaidTrial() { notBuilt("City::showRaidTrial"); }
void HudState::deleteGo() { notBuilt("City::deleteGo"); }
void HudState::initAutomaticBt() { notBuilt("City::initAutomaticBt"); }
void HudState::changeAutomaticBt() { notBuilt("City::changeAutomaticBt"); }
void HudState::loadOnlineGift() { notBuilt("City::loadOnlineGift"); }
void HudState::stopOnlineGift() { notBuilt("City::stopOnlineGift"); }
void HudState::hideOnlineEntry() { notBuilt("City::hideOnlineEntry"); }
// The answer is fixed: it doesn't depend on earlier calls of loadOnlineGift(), nextOnlineGift() or
// stopOnlineGift().
bool HudState::hasOnlineGift() const
{
    notBuilt("City::hasOnlineGift");
    return false;
}
void HudState::nextOnlineGift() { notBuilt("City::nextOnlineGift"); }
void HudState::clearByUi(bool isShow) { notBuilt("City::clearByUi"); }

} // namespace city
