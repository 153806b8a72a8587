/*
 * Passes the name of each walking request to notBuilt(), under "City::" rather than the name of
 * this class.
 */
#include "module/city/AutoWalk.h"

#include "common/Windows.h"

namespace city
{

void AutoWalk::findRoad(int startStreetId, int endStreetId, int targetId, int autoMoveMapX)
{
    // None of the four arguments is used, so the text is the same for every route.
    notBuilt("City::findRoad");
}
void AutoWalk::newNpcByMove() { notBuilt("City::newNpcByMove"); }
void AutoWalk::findRoleByGather() { notBuilt("City::findRoleByGather"); }
void AutoWalk::autoAiMoveNext() { notBuilt("City::autoAiMoveNext"); }
void AutoWalk::changeAiState() { notBuilt("City::changeAiState"); }
void AutoWalk::getAiState() { notBuilt("City::getAiState"); }
void AutoWalk::closeAi() { notBuilt("City::closeAi"); }

} // namespace city
