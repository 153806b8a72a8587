/*
 * Takes the street apart when the player leaves it for a fight or the gold run, and restores
 * windows and controls afterwards. Several of the methods that start something call
 * readyCloseWin() first, which freezes the city and removes its heroes, and then describe the
 * fight to the scenes job. finallyClear() is the last step and also releases the looks and the
 * atlas. clear() and showAfterStory() form a separate pair, joined by _hidden.
 */
#include "city/Handover.h"

#include "battle/Battle.h"
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "city/Controls.h"
#include "city/Dummy.h"
#include "city/Jobs.h"
#include "city/Looks.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/Hero.h"
#include "windows/adventure/arena/Arena.h"
#include "windows/adventure/tower/Tower.h"
#include "windows/goals/BeComeStrong.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Story.h"
#include "windows/heroes/DoubleHit.h"
#include "windows/social/guild/Guild.h"
#include "wire/GameDebug.h"

namespace city
{

// Back from a fight -------------------------------------------------------------------------------

static void openWindowOf(const Fight& fight)
{
    // The order of the tests matters. A lost arena or tower fight leads back to its own window,
    // while a lost team raid stops at the defeat branch and never reaches the guild page. An arena
    // fight with showArenaUiId at 0 or 1 falls through to the later tests.
    if (fight.isLost) Common::journey.reset(); // after a defeat the player decides where to go
    if (fight.kind == BattleKind::GuildChallenge)
        openGuildWindow(Guild::CHALLENGE);
    else if (fight->isArena && Common::showArenaUiId > 1)
        openArenaWindow(Common::showArenaUiId);
    else if (fight->hasFloors)
        openTowerWindow();
    else if (fight.isLost)
        openbecomestrongWindow();
    else if (fight.kind == BattleKind::TeamRaid)
        openGuildWindow(Guild::TEAMACT);
}

void Handover::openWinFromBattle()
{
    // Taking the fight out while reading it keeps the same result from being handled again on a
    // later call.
    if (!Common::battleWin) openWindowOf(std::exchange(Common::fight, {})); // otherwise the fight resets it at its end
    if (Node* mask = Common::gameMain->_mask; mask && mask->parent()) mask->parent()->add(mask);
    if (Common::doubleHitWin) Common::doubleHitWin.window()->closeWin();
}

// Into one ----------------------------------------------------------------------------------------

void Handover::readyCloseWin()
{
    _city.stop();
    _city.ignoreTouches();
    _city._isLeaving = true;
    _city._isinitComplete = false; // so that nobody else is added
    _city.jobs->story.releaseTexture();
    // The loop runs over a copy of the list, so deleteHero() may change _allHeroArr meanwhile. The
    // player's own hero and nowFightHero are spared.
    GameDebug::attempt("readyCloseWin:", 5186, [this] {
        for (Hero* hero : City::Heroes(_city._allHeroArr))
            if (hero != _city._myHero.get() && hero != Common::nowFightHero.get()) _city.jobs->actors.deleteHero(hero);
    });
    showControls(_city, Leaving, false);
}

bool Handover::awaitsTeam() const { return awaitsAnswer(&_city, {11600, 11601}); }

void Handover::onlyClearCityTexture()
{
    // The flag is set before the work, so finallyClear() can call this even if the textures went
    // earlier.
    if (std::exchange(_isTextureCleared, true)) return;
    Dummy::getInstance().clearAll(); // they use this atlas
    releaseLook("citynpc");
    _city.jobs->tasks.releaseFinger();
}

/// Closes the lesson that ends when the player leaves the town.
static void closeTaskGuide()
{
    if (Common::newGuideWin && Common::newGuideSortId == NewGuideSort::Task1) Common::newGuideWin->closeWin();
}

void Handover::finallyClear()
{
    closeTaskGuide();
    _city.stop();
    _city.jobs->actors.clear();
    releaseLooks(staysInBattle);
    onlyClearCityTexture();
    // The qualified name calls the base class version directly, whatever City overrides. It comes
    // last because the steps above still use the city.
    _city.CityClass::closeWin();
}

void Handover::clear()
{
    _city.jobs->streets.clearAllRole();
    closeTaskGuide();
    // Only controls visible at this moment are noted, and this must happen before showControls()
    // hides them. A button that was already off therefore stays off after the story.
    _hidden.clear();
    for (Node* control : controls(_city, Emptied))
        if (control->visible()) _hidden.push_back(control);
    showControls(_city, Emptied, false);
    if (_city._redDot) _city._redDot->setVisible(false);
    showStick(false);
}

void Handover::showAfterStory()
{
    // The exchange empties the list, and the weak pointers skip controls that were destroyed in
    // the meantime.
    for (const auto& control : std::exchange(_hidden, {}))
        if (control) control->setVisible(true);
    showControls(_city, Story, true);
    showStick(true);
}

void Handover::openBattle(int streetId)
{
    if (Common::battleWin || Common::battleReportWin) return; // the player has just left the trial
    if (streetId > 0) {
        Common::gameMain->closeAllWinodws();
        readyCloseWin();
        // The old street is kept as the way back: going from street 12 to 15 sets streetId to 15
        // and returnStreet to 12. With a streetId of 0 or less no fight starts, and only the guide
        // and the auto-walk end.
        int from = std::exchange(Common::streetId, streetId);
        Common::groupCityStreetId = streetRow(streetId)["GroupCityStreetId"].toInt();
        Common::gameMain->jobs->scenes.openBattle(
            {.kind = BattleKind::Street, .street = streetId, .returnStreet = from});
    }
    if (Common::newGuideWin) Common::newGuideWin->closeWin();
    AutoWalk::stop();
}

void Handover::openParkour(int chapterId)
{
    readyCloseWin();
    Common::gameMain->jobs->scenes.openParkour(chapterId);
}

void Handover::sendGoFightByStory(int storyUserTaskId, int storyNowStep)
{
    readyCloseWin();
    Common::gameMain->jobs->scenes.openBattle({.kind = BattleKind::Story,
                                               .userTask = storyUserTaskId,
                                               .step = storyNowStep,
                                               .left = _city._minWidth,
                                               .right = _city._mapWidth});
}

void Handover::sendGoFightByNew(int battleId)
{
    // Unlike the other starters, this one doesn't call readyCloseWin(); it only closes an open
    // story window.
    if (Common::storyWin) Common::storyWin.window()->closeWin();
    Common::gameMain->jobs->scenes.openBattle(
        {.kind = BattleKind::Guide, .id = battleId, .left = _city._minWidth, .right = _city._mapWidth});
}

void Handover::sendGoFightByGuild(int battleType, int battleId)
{
    // battleType is passed on unchanged as the kind, so it has to be a BattleKind value.
    readyCloseWin();
    Common::gameMain->jobs->scenes.openBattle(
        {.kind = battleType, .id = battleId, .left = _city._minWidth, .right = _city._mapWidth});
}

} // namespace city
