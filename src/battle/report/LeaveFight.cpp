/*
 * Takes the player from a finished fight or gold run back to the town. leaveFight() first looks up
 * the place, then restores the team and the shared values, closes the windows and at last the
 * fight itself. The destination decides whether the heroes are healed or tired and whether a place
 * is looked up at all. A stage without a known place takes a shorter path, on which the town ends
 * the fight.
 */
#include "battle/report/LeaveFight.h"

#include "battle/Battle.h"
#include "battle/report/BattleReport.h"
#include "battle/report/TeamBattleReport.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "hud/Jobs.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "parkour/Parkour.h"
#include "windows/adventure/ChapterTaskTip.h"
#include "windows/goals/NewGuide.h"

namespace battle
{

// The way out ------------------------------------------------------------------------------------------------------

static void bringOwnTeamBack()
{
    MainUIWin& hud = *Common::mainUIWin.get();
    hud.outElite();
    hud.jobs->lineup.reSetAllRole();
    hud.jobs->lineup.changeBattleReset();
}

static void tire()
{
    for (const auto& hero : Common::roleInfoList) {
        if (!hero) continue;
        // Half is set, not taken away: a hero with 10 of 100 HP left gets 50.
        hero->setNowHp(hero->AllMaxHp() / 2);
        hero->setNowMp(hero->AllMaxMp() / 2);
    }
    Common::mainUIWin->changeHpMp();
}

/// Makes the town that is opening start at this place.
static void jumpTo(int streetId, const Value& place)
{
    // Without a place the flag is cleared and the current street and city stay as they are.
    Common::isNeedJumpStreet = place.isRecord();
    City* city = Common::cityWin.get();
    if (city) city->_npcId = place["Id"].toInt();
    if (!place.isRecord()) return;
    Common::streetId = streetId;
    Common::cityId = place["CityId"].toInt();
}

void leaveFight(Destination destination, int streetId)
{
    Kestor& main = *Common::gameMain.get();
    // Stays empty for the other destinations, so the checks for a record below fail for them even
    // if a street was given.
    Value place;
    if (destination == Destination::Tired || destination == Destination::Stage)
        place = SQLite::rowById("SELECT Id, CityId FROM citylayout WHERE CityStreetId = :id ORDER BY Id", streetId);

    bringOwnTeamBack();
    Common::raceGameMoney = Common::raceMoney = 0;
    Common::endSeries(Series::Trial);
    if (Common::fight->hasFloors) ChapterTaskTip::instance().unload(); // the next fight has no floors
    // `false` only closes the window and gives the controls back; the normal way would lead into
    // BattleReport::leave().
    if (Common::battleReportWin) Common::battleReportWin->closeWinByState(false);
    main.closeAllWinodws();

    if (destination == Destination::Stage && !place.isRecord()) {
        Common::isNeedJumpStreet = false;
        main.jobs->scenes.openCity(); // the town ends the fight when its people are there
        if (Common::newGuideWin) Common::newGuideWin->report();
        return;
    }
    // closeAllWinodws() leaves it open.
    if (Common::teamBattleReportWin) Common::teamBattleReportWin.window()->closeWin();
    // Read before the fight or the run is closed, because the steps after that still depend on
    // where the player was.
    bool isInTown = !Common::battleWin && !Common::parkourScene;
    if (Common::battleWin)
        Common::battleWin->closeWin(); // opens the town
    else if (Common::parkourScene)
        Common::parkourScene->closeParkour();
    if (!isInTown) main.jobs->scenes.changeWinMovie(true);
    if (destination == Destination::Healed) Common::mainUIWin->allFullHpMp();
    if (destination == Destination::Tired && place.isRecord()) tire();
    if (!isInTown) return jumpTo(streetId, place);
    // A player who is already in the town is moved there directly; jumpTo() only prepares a town
    // that is about to open.
    if (place.isRecord() && Common::cityWin) Common::cityWin->jobs->streets.worldJump(place["Id"].toInt());
}

} // namespace battle
