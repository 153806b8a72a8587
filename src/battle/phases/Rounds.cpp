#include "battle/phases/Rounds.h"

#include "battle/Battle.h"
#include "battle/controls/BattleFun.h"
#include "battle/Jobs.h"
#include "battle/report/LeaveFight.h"
#include "battle/report/TeamBattleReport.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "kit/Ask.h"
#include "kit/GuideRows.h"
#include "platform/ui/Collection.h"
#include "stage/actors/HeroClip.h"

namespace battle
{

constexpr int kStageLeft = 854, kStageRight = 2000; ///< limits for the right end of an area
constexpr int kNearGoal = 400;

int goDistance(int waves, int wave)
{
    static const std::vector<int> kWays[] = {{1024}, {600, 600}, {400, 400, 400}, {200, 400, 200, 400}};
    if (waves < 2 || wave < 1 || wave >= waves) return 0;
    return waves <= 5 ? kWays[waves - 2][size_t(wave - 1)] : kWays[3][0];
}

Range nextArea(Range now, int distance, int x, int px)
{
    Range next =
        distance < 0 ? Range{now.min + distance, now.max + distance} : Range{x + px, x + px + Common::screenWidth + px};
    return {std::clamp(next.min, 0, kStageLeft), std::clamp(next.max, kStageLeft, kStageRight)};
}

// From wave to wave --------------------------------------------------------------------------------------------

void Rounds::getDisRoleX()
{
    if (int way = goDistance(_battle.waves(), _battle.wave())) _battle._goArea = way * _battle._dir;
}

void Rounds::waveCleared()
{
    if (_battle._phase != Phase::Fights) return;
    if (Common::fight->between != Between::Walk) return askIn(2s);
    _battle._phase = Phase::WaveBeaten;
    sendArmyDead(0, 1);
    _battle.jobs->signs.initGo();
    BattleFun::clearAllBtnCd();
    HeroClip* leader = _battle._myHero.get();
    if (leader && leader->_roleId == HeroClass::Mage && !_battle.isTutorial()) leader->changeAction(ActionType::Wait);
    _battle.jobs->autoBattle.setOut();
}

void Rounds::checkGoPoint()
{
    HeroClip* leader = _battle._myHero.get();
    if (!leader || _battle._phase != Phase::WaveBeaten) return;
    int goal = _battle._goArea < 0 ? _battle._minRoleX : _battle._maxMapX;
    if (std::abs(goal - leader->_centerX()) >= kNearGoal) return;
    getDisRoleX();
    int x = int(leader->x()), px = leader->_px;
    // If he faces left, the area begins at the left edge of his picture, or it would pull him in at once.
    if (leader->side() < 0) x -= int(leader->width()) + px;
    Range area = nextArea({_battle._minRoleX, _battle._maxRoleX}, _battle._goArea, x, px);
    _battle._minMapX = _battle._minRoleX = area.min;
    _battle._maxMapX = _battle._maxRoleX = area.max;
    askIn(1s);
}

/// Requests the next wave after a pause, unless the fight is lost by then.
void Rounds::askIn(Ms pause)
{
    _battle._phase = Phase::WaveRequested;
    _retry = after(&_battle, pause, [this] {
        if (_battle._phase == Phase::WaveRequested) sendNextRound();
    });
}

void Rounds::sendNextRound()
{
    _battle.jobs->loading.turnPage();
    askForRound();
    _battle.jobs->autoBattle.myHeroAiMoveFin();
}

/// An empty wave would never end. Only in the guide's fight can a wave be empty: there it brings partners, and none may
/// be left.
static bool isRefused(const Value& record)
{
    Value armies = record["Infos"];
    return !armies.isList() || (armies.empty() && Common::fight.kind != BattleKind::Guide);
}

/// Repeats the request if there is no answer, and gives up in the end.
void Rounds::askForRound()
{
    cancel(_retry);
    auto answered = [this](const Value& record) {
        nextRound(record);
        if (isRefused(record)) _retry = after(&_battle, 15s, [this] { askAgain(); });
    };
    ask(&_battle, 10257, {_battle._battleInfo["BattleId"], _battle.wave(), 0}, answered, [this] { askAgain(); });
}

void Rounds::askAgain()
{
    constexpr int kTries = 5;
    if (isDecided(_battle._phase)) return;
    if (++_tries < kTries) return askForRound();
    _tries = 0;
    if (_battle._enemyArmyArr.empty()) leaveFight(Destination::Home); // otherwise the player can go on fighting
}

void Rounds::sendArmyDead(int id, int isLast) { tell(10253, {_battle._battleInfo["BattleId"], id, isLast}); }

/// Without those who have come before: a wave may list the player's heroes again, also the fallen ones.
static Value newcomers(const Value& armies, const Battle& battle)
{
    Value list = Value::list();
    for (const Value& army : armies) {
        int id = army["Id"].toInt();
        const HeroClip* foe = battle._enemyArmyArr.byId(id); // one who is just dying may share it with a newcomer
        bool hasCome =
            (foe && !foe->_isDead) || battle._myArmyArr.byId(id) || findRow(battle._myDeadArmy, "id", id) >= 0;
        if (!hasCome) list.push(army);
    }
    return list;
}

void Rounds::nextRound(const Value& record)
{
    bool isNextDifficulty = bool(Common::teamBattleReportWin);
    bool isKnown = record["NowRound"].toInt() + 1 == _battle.wave(); // it was requested twice
    if (isRefused(record) || ((isKnown || isDecided(_battle._phase)) && !isNextDifficulty)) return;
    cancel(_retry);
    _battle.jobs->combo.letGo();
    if (Common::newGuideSortId == NewGuideSort::BattlePart3) return;
    _battle.jobs->signs.deleteGo();
    if (Common::newGuideSortId == NewGuideSort::Battle && (isLesson("attack") || isLesson("skills")))
        _battle.jobs->lessons.removeNpc();
    if (BaseUI* report = Common::teamBattleReportWin.window(); report && report->visible()) {
        report->closeWin();
        _battle.reopen();
        for (HeroClip* army : _battle._myArmyArr) { // or those who cheer or are in a combo would ignore orders
            army->_isInCombo = false;
            army->changeAction(ActionType::Wait);
        }
        if (HeroClip* leader = _battle._myHero.get()) BattleFun::changeButton(leader->_roleId, ActionType::Wait);
    }
    BattleFun::clearAllBtnCd();
    _tries = 0;
    for (const char* key : {"NextPic", "NextSkillPic", "NowRound", "MaxRound", "NowNode", "NextNodePic"})
        _battle._battleInfo.set(key, record[key]);
    _battle._battleInfo.set("Infos", newcomers(record["Infos"], _battle));
    _battle._phase = Phase::Loading; // also for a wave that comes while the last one still fights
    if (Common::fight->defendsTown) _battle.jobs->raid.initRaidExp();
    if (Common::fight->countsWaves) _battle.jobs->raid.initRaidRound();
    _battle.jobs->loading.checkResLoad();
}

/// After a revive: requests the next wave if the last enemy had died before the hero did.
void Rounds::goOn()
{
    _battle._phase = Phase::Fights;
    if (_battle._enemyArmyArr.empty() && _battle.hasNextRound()) askIn(1s);
}

} // namespace battle
