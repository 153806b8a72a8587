/*
 * Walks the leader without the player's hand, either to a chosen place or onward through the wild.
 * findRoad() splits a long way into single exits: the leader walks to the next one, the rest is
 * kept in Common::journey, and resume() continues from there. autoAiMoveNext() chooses goals while
 * the AI is on and calls itself again through the timer _next when it can't decide yet. stop()
 * drops journey and target but leaves that timer alone.
 */
#include "city/AutoWalk.h"

#include "city/City.h"
#include "city/Jobs.h"
#include "city/Kinds.h"
#include "data/Common.h"
#include "data/Inter.h"
#include "data/Rules.h"
#include "data/SQLite.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "platform/time/Timer.h"
#include "stage/actors/ActionType.h"
#include "stage/actors/Hero.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/goals/NewGuide.h"

namespace city
{

constexpr int kOpenChapter = 20; ///< `chapter`; from there the leader can walk to all groups of streets

static void walkTo(Hero& leader, Hero* goal)
{
    leader._target = goal;
    leader.moveToTargetOrder();
}

static void store(bool isOn)
{
    Common::hasAiOnMyHero = isOn;
    Common::gameMain->jobs->lifecycle.setAiState();
}

// To a place --------------------------------------------------------------------------------------

void AutoWalk::findRoad(const Journey& way)
{
    Common::journey.reset();
    Hero* leader = _city._myHero.get();
    if (way.street == Common::streetId) {
        // Within the street, an x above 0 is a point to walk to; otherwise the target's id
        // decides.
        if (way.x <= 0)
            findRoadOrder(way, way.street);
        else if (leader)
            leader->moveToTargetOrder(way.x);
        return;
    }
    Value end = streetRow(way.street);
    if (end.isAbsent()) return;
    // In the same group a road is looked for. Another group of this chapter is reached through
    // leaveGroup(), and another chapter through the map, unless the leader is in kOpenChapter.
    bool isNear = end["GroupCityStreetId"] == Common::groupCityStreetId;
    if (!isNear && end["ChapterId"] == Common::chapterId) return leaveGroup(end["IsOut"].toBool());
    if (!isNear && Common::chapterId != kOpenChapter) return openBigMapWindow(true, 0, end["ChapterId"].toInt());
    Value road = isNear ? ::findRoad(Common::streetId, way.street) : findRoad_All(Common::streetId, way.street);
    if (!road.empty()) findRoadOrder(way, road[0]["id"].toInt());
}

void AutoWalk::resume()
{
    // Works on a copy, because findRoad() resets Common::journey while it still needs the way.
    if (std::optional<Journey> way = Common::journey) findRoad(*way);
}

/// Leaves this group of streets: into the wild through the map, back to town with a jump.
void AutoWalk::leaveGroup(bool isIntoWild)
{
    if (isIntoWild) return openBigMapWindow();
    // The player may answer much later, when this city is gone or a mask covers the game, so both
    // are checked again.
    Common::gameMain->openTipBox(Inter::City_isBackCityFinTask, [city = Weak<City>(&_city)] {
        if (!city || Common::gameMain->_mask) return;
        city->jobs->streets.worldJump(chapterPlace());
    });
}

void AutoWalk::findRoadOrder(const Journey& way, int nextStreet)
{
    Hero* leader = _city._myHero.get();
    if (!leader) return;
    // If the person is in this street, he comes before any exit, and no journey is stored.
    if (Hero* goal = _city.jobs->actors.find("citynpc_" + std::to_string(way.target))) return walkTo(*leader, goal);
    for (Hero* exit : _city._allHeroArr) {
        if (exit->_resSortId != ResSort::Road || exit->_streetId != nextStreet) continue;
        walkTo(*leader, exit);
        // Stored only when an exit was found; the next street needs it to go on.
        Common::journey = way;
    }
}

void AutoWalk::walkToFirst(int resSortId)
{
    Hero* leader = _city._myHero.get();
    for (Hero* hero : _city._allHeroArr)
        if (leader && hero->_resSortId == resSortId) return walkTo(*leader, hero);
}

void AutoWalk::newNpcByMove() { walkToFirst(ResSort::NewGuide); }
void AutoWalk::findRoleByGather() { walkToFirst(ResSort::Gather); }

// Onward through the wild -------------------------------------------------------------------------

int nextStreet()
{
    // The next street has the same group and an Order one higher, so 3 leads to 4. Of several, the
    // highest Id wins. At the end of a group the result is 0.
    return SQLite::rowById(
               "SELECT n.Id FROM citystreet n, citystreet s WHERE n.GroupCityStreetId = s.GroupCityStreetId "
               "AND n.\"Order\" = s.\"Order\" + 1 AND s.Id = :id ORDER BY n.Id DESC",
               Common::streetId)["Id"]
        .toInt();
}

bool AutoWalk::goOn()
{
    int next = nextStreet();
    next ? findRoad({next}) : walkToFirst(ResSort::Monster);
    // findRoad() has just stored a journey, which would otherwise be resumed in the next street.
    Common::journey.reset(); // what follows there is a fight
    return next || (_city._myHero && _city._myHero->_target);
}

void AutoWalk::autoAiMoveNext()
{
    // A direct call replaces the one that is waiting, so the two don't both choose a goal.
    cancel(_next);
    Hero* leader = _city._myHero.get();
    if (!_city._isinitComplete) return; // a fight is about to begin
    bool isTaught = Common::newGuideWin.isReady() && Common::newGuideWin->isLocked();
    // A lesson may follow, but not in elite stages, where the time is limited.
    bool hasNews =
        Common::series == Series::None && (Common::isShowLvUp || Common::gpuStage->mainRender->isAnnouncing());
    // Tries again every second until nothing is in the way. This comes before the test of the AI,
    // so the waiting goes on even while it is off.
    if (!leader || isTaught || hasNews || Common::bigMapWin) {
        _next = after(&_city, 1s, [this, street = Common::streetId] {
            if (street == Common::streetId) autoAiMoveNext(); // the next street decides for itself
        });
        return;
    }
    if (!Common::isCityOut || !Common::hasAiOnMyHero) return;
    int next = nextStreet();
    for (Hero* hero : _city._allHeroArr) {
        // An Npc with a _movie is preferred: he replaces an exit chosen earlier in the loop, while
        // an exit is taken only if the leader has no target.
        bool isCalling = hero->_resSortId == ResSort::Npc && hero->_movie;
        bool isWayOn = hero->_resSortId == ResSort::Road && next && hero->_streetId == next && !leader->_target;
        if (!isCalling && !isWayOn) continue;
        walkTo(*leader, hero);
        Common::journey.reset(); // the way to an old task ends here
    }
    if (leader->_target) return;
    // There is no way on. The stage's last fight may be about to begin, and he is to go on there.
    _next = after(&_city, 4s, [this, street = Common::streetId] {
        Hero* leader = _city._myHero.get();
        // Much can change in 4 seconds. Only a leader who is still in the same street without a
        // target has the AI switched off.
        if (_city._isLeaving || street != Common::streetId || !leader || leader->_target) return;
        store(false);
        _city._automaticBt->setSelected(false);
        leader->changeAction(ActionType::Wait);
    });
}

void AutoWalk::changeAiState()
{
    Hero* leader = _city._myHero.get();
    if (!leader) return;
    // Switched first, because autoAiMoveNext() gives up if the flag is off.
    store(!Common::hasAiOnMyHero);
    if (!Common::hasAiOnMyHero) return stop();
    if (!leader->_isAutoMoving) leader->_hero->_order = Order::Wait; // the stick no longer steers him
    autoAiMoveNext();
}

bool AutoWalk::isUnderWay() const { return Common::journey || (_city._myHero && _city._myHero->_isAutoMoving); }

void AutoWalk::stop()
{
    Common::journey.reset();
    Hero* leader = Common::cityWin ? Common::cityWin->_myHero.get() : nullptr;
    if (!leader) return;
    leader->_target = nullptr;
    leader->_isAutoMoving = false;
    leader->_hero->_order = Order::Wait;
    // Only running is broken off; any other action is left to end by itself.
    if (leader->_hero->_actionType == ActionType::Run) leader->changeAction(ActionType::Wait);
}

void AutoWalk::pause()
{
    // stop() leaves the AI's flag as it is, so with the AI on he looks for a goal again after a
    // second.
    stop();
    _next = after(&_city, 1s, [this] { autoAiMoveNext(); });
}

// Clears just the flag, without the call to setAiState() that store() makes.
void AutoWalk::closeAi() { Common::hasAiOnMyHero = false; }

} // namespace city
