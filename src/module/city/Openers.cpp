/*
 * Defines members of City, which are of two sorts. automatic(), changeButton(), pickEquip() and
 * talkToNpc() hand the call to a part that City points to; the others pass their own name to
 * notBuilt() and do nothing more. The parts are used directly through their pointers, so City must
 * have created them before one of these four runs. Their headers are included because a call
 * through a pointer needs the complete type.
 */
#include "module/City.h"

#include "common/Windows.h"
#include "module/city/AutoWalk.h"
#include "module/city/ButtonBar.h"
#include "module/city/HudState.h"
#include "module/city/TaskList.h"

// Nothing comes back from the part, so City learns nothing here of the state that results.
void City::automatic() { _autoWalk->changeAiState(); }
void City::changeButton() { _bar->changeButton(); }
void City::mapBackCity() { notBuilt("City::mapBackCity"); }
void City::openAchieve() { notBuilt("City::openAchieve"); }
void City::openActWin() { notBuilt("City::openActWin"); }
void City::openBag() { notBuilt("City::openBag"); }
void City::openBigMap() { notBuilt("City::openBigMap"); }
// This label is also the beginning of the next one, so a text search for it finds openBtGroup2()
// too. The same goes for openRaidWin() and openRaidWin2().
void City::openBtGroup() { notBuilt("City::openBtGroup"); }
void City::openBtGroup2() { notBuilt("City::openBtGroup2"); }
void City::openBtSystem() { notBuilt("City::openBtSystem"); }
void City::openBuyFatigueBox() { notBuilt("City::openBuyFatigueBox"); }
void City::openCard() { notBuilt("City::openCard"); }
void City::openChannelEntry() { notBuilt("City::openChannelEntry"); }
void City::openChatWin() { notBuilt("City::openChatWin"); }
void City::openDaily() { notBuilt("City::openDaily"); }
void City::openDoubleHitWin() { notBuilt("City::openDoubleHitWin"); }
void City::openDownWin() { notBuilt("City::openDownWin"); }
void City::openFatigueInfo() { notBuilt("City::openFatigueInfo"); }
void City::openFeedWin() { notBuilt("City::openFeedWin"); }
void City::openFirstGift() { notBuilt("City::openFirstGift"); }
void City::openForceWin() { notBuilt("City::openForceWin"); }
void City::openFunctionClose() { notBuilt("City::openFunctionClose"); }
void City::openFunctionGoto() { notBuilt("City::openFunctionGoto"); }
void City::openGuildWin() { notBuilt("City::openGuildWin"); }
void City::openHelper() { notBuilt("City::openHelper"); }
void City::openLvUi() { notBuilt("City::openLvUi"); }
void City::openMagicBox() { notBuilt("City::openMagicBox"); }
void City::openMailWin() { notBuilt("City::openMailWin"); }
void City::openMazeWin() { notBuilt("City::openMazeWin"); }
void City::openMoneyTree() { notBuilt("City::openMoneyTree"); }
void City::openOfflineBox() { notBuilt("City::openOfflineBox"); }
void City::openPetWin() { notBuilt("City::openPetWin"); }
void City::openPvpWin() { notBuilt("City::openPvpWin"); }
void City::openRaidWin() { notBuilt("City::openRaidWin"); }
void City::openRole() { notBuilt("City::openRole"); }
void City::openShopWin() { notBuilt("City::openShopWin"); }
void City::openSkill() { notBuilt("City::openSkill"); }
void City::openTeamWin() { notBuilt("City::openTeamWin"); }
void City::openTower() { notBuilt("City::openTower"); }
void City::openTreasureWin() { notBuilt("City::openTreasureWin"); }
void City::openVipWin() { notBuilt("City::openVipWin"); }
void City::outRaid() { notBuilt("City::outRaid"); }
// Ends in HudState::pickEquip(), whose label is "City::pickEquip": it names this method, though
// the call to notBuilt() stands in the other class.
void City::pickEquip() { _hud->pickEquip(); }
void City::pickTimeGift() { notBuilt("City::pickTimeGift"); }
// Ends in TaskList::talkToNpc(), which likewise reports under the name of this method.
void City::talkToNpc() { _tasks->talkToNpc(); }
void City::goToPetStore() { notBuilt("City::goToPetStore"); }
void City::openRank() { notBuilt("City::openRank"); }
void City::openDownloadWindow() { notBuilt("City::openDownloadWindow"); }
// Neither argument is read, so the label doesn't tell which raid was chosen.
void City::openRaidWin2(bool isNeedNewGuide, int chooseRaid) { notBuilt("City::openRaidWin2"); }
void City::openRecastingWin() { notBuilt("City::openRecastingWin"); }
