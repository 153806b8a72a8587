/*
 * Enters an announced fight from the town; without a town, or with a fight already open, the call
 * does nothing.
 */
#include "battle/phases/Start.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Fight.h"
#include "data/Game.h"
#include "stage/GpuStage.h"
#include "stage/MapRender.h"

namespace battle
{

void startFight(int battleType, int battleId)
{
    City* city = Common::cityWin.get();
    if (!city || Common::battleWin) return;
    const Fight coming{.kind = battleType};
    // Kinds without a background request none here.
    if (coming->background) Common::gpuStage->mapRender->loadBg(coming->background);
    city->jobs->handover.sendGoFightByGuild(battleType, battleId);
}

} // namespace battle
