/*
 * Passes the name of each handover request to notBuilt(), whether it opens a fight, opens the
 * runner or clears the street. The methods don't call one another and keep no record, so none
 * depends on an earlier one.
 */
#include "module/city/Handover.h"

#include "common/Windows.h"

namespace city
{

void Handover::openWinFromBattle() { notBuilt("City::openWinFromBattle"); }
void Handover::readyCloseWin() { notBuilt("City::readyCloseWin"); }
void Handover::onlyClearCityTexture() { notBuilt("City::onlyClearCityTexture"); }
void Handover::finallyClear(int battleType) { notBuilt("City::finallyClear"); }
void Handover::clear() { notBuilt("City::clear"); }
void Handover::openBattle(int streetId) { notBuilt("City::openBattle"); }
void Handover::openParkour(int chapterId) { notBuilt("City::openParkour"); }
void Handover::sendGoFightByStory(int storyUserTaskId, int storyNowStep) { notBuilt("City::sendGoFightByStory"); }
// City::sendGoFightByNew() passes this same string without going through here.
void Handover::sendGoFightByNew(int battleId) { notBuilt("City::sendGoFightByNew"); }
// Neither the role strings nor the numbers are checked or passed on.
void Handover::sendGoFightByRaid(int battleType, int chapter, int difficulty, const std::string& roleStr,
                                 const std::string& myroleStr)
{
    notBuilt("City::sendGoFightByRaid");
}
void Handover::sendGoFightByGuild(int battleType, int chapter) { notBuilt("City::sendGoFightByGuild"); }

} // namespace city
