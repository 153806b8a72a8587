/*
 * Asks the server for a fight and turns its messages into changes of the battle. sendStart chooses
 * the code and the fields; dataReceive later takes the answers and hands them to a handler here or
 * to another job of the battle. A record goes through initBattle, which stores it, clears what the
 * last one left, sets the bounds of the stage and then starts the loading. That order matters:
 * clearing reads the stored record, and the bounds still go by the kind that was requested. A
 * refusal or a missing answer leads the player back.
 */
#include "battle/Protocol.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "battle/report/LeaveFight.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "data/Team.h"
#include "hud/Jobs.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SoundAction.h"
#include "kit/Boxes.h"
#include "stage/actors/Atlases.h"
#include "stage/actors/HeroClip.h"
#include "stage/GpuStage.h"
#include "stage/MainRender.h"
#include "stage/MapRender.h"

namespace battle
{

constexpr int kMiddle = 1024;                       ///< stages that begin to the right of this run to the left
constexpr int kFirstArea = 850, kStageWidth = 2000; ///< width of the first area; of the stage
constexpr int kLeftStart = 50, kRightStart = 1980;  ///< where the heroes start

// The start ----------------------------------------------------------------------------------------------------

void Protocol::sendStart()
{
    // While the town's handover still waits for the team, nothing is sent; the call repeats itself
    // every 100 ms until that is over.
    if (Common::cityWin && Common::cityWin->jobs->handover.awaitsTeam())
        return void(after(&_battle, 100ms, [this] { sendStart(); }));
    const Fight& fight = Common::fight;
    int request = fight->request;
    std::vector<Value> fields{fight.id};
    // A street number goes before the kind: with one, even a fight of kind Street keeps its own
    // request code and sends the number. Without one, the next branch replaces the code by 10202
    // and sends the id.
    if (fight.street > 0) {
        fields = {fight.street};
        loadStreet();
    } else if (fight.kind == BattleKind::Street) {
        request = 10202;
        fields.push_back(false); // false: not a gold run
    } else if (fight.kind == BattleKind::Story) {
        fields = {fight.userTask, fight.step};
    }
    ask(&_battle, {request, 10200}, fields, {}, [this] {
        // A stored record means that the fight has begun after all, so the player stays in it.
        if (!_battle._battleInfo.isAbsent()) return;
        Common::gameMain->alertMessage(selectLanguage("10225_-2")); // no answer from the server
        leadBack();
    });
    bool isFirstLesson = fight.kind == BattleKind::Guide && Common::newGuideSortId == NewGuideSort::Battle;
    if (fight->music) SoundAction::playMusic(isFirstLesson ? "citystreet_3" : fight->music);
}

/// Back to where the player was, because no fight has begun.
void Protocol::leadBack()
{
    int street = Common::fight.returnStreet;
    leaveFight(street ? Destination::Stage : Destination::Home, street);
}

void Protocol::loadStreet()
{
    Value street =
        SQLite::rowById("SELECT s.CityId, s.IsReversal, r.Pic FROM citystreet s JOIN res r ON r.Id = s.ResId "
                        "WHERE s.Id = :id",
                        Common::streetId);
    // Without a row the city and the background stay as they are, and the request still goes out.
    if (street.isAbsent()) return;
    Common::cityId = street["CityId"].toInt();
    Common::gpuStage->mapRender->loadBg(street["Pic"].toText(), street["IsReversal"].toInt());
}

void Protocol::dataReceive(int code, const Value& body)
{
    switch (code) {
    case 10200:
        return initBattle(body);
    case 10202:
    case 10203:
    case 10204:
    case 10207: // a refusal may come with the request's own code
        // A negative number is no record, so initBattle takes its path for refusals. Other answers
        // under these codes are dropped here, for the record itself comes as 10200.
        if (body.toInt() < 0) initBattle(body);
        return;
    case 10250:
        return pvpAction(body);
    case 10251:
        return hitArmy(body);
    case 10252:
        return fixLocation(body);
    case 10254:
        return _battle.jobs->signs.battleMessage(body.toText());
    case 10257:
        return _battle.jobs->rounds.nextRound(body);
    case 10290:
        return _battle.jobs->revive.reliveHero(body);
    }
}

// What the server tells of other fighters ----------------------------------------------------------------------

static std::vector<int> numbers(const std::string& text, const char* separator)
{
    std::vector<int> all;
    for (const std::string& field : split(text, separator)) all.push_back(Value(field).toInt());
    return all;
}

void Protocol::pvpAction(const Value& text)
{
    std::vector<int> fields = numbers(text.toText(), "|"); // fighter, action
    HeroClip* army = fields.size() > 1 ? _battle._allArmyArr.byId(fields[0]) : nullptr;
    if (!army) return;
    // A jump happens at once; other actions are left in _order for the fighter to carry out.
    if (fields[1] == ActionType::Jump)
        army->jump();
    else
        army->_order = fields[1];
}

void Protocol::hitArmy(const Value& text)
{
    // "7,300,200,45,1,455,500" gives fighter 7 a maximum of 500 and 455 HP, and shows the number
    // 45 at 300, 200. The maximum is set first, so that setNowHp works with the new one. The
    // number appears even if no fighter has that id; entries that are too short or of a kind
    // outside 1 to 4 are skipped.
    for (const std::string& entry : split(text.toText(), "|")) {
        std::vector<int> fields = numbers(entry, ","); // fighter, x, y, number, kind, HP, maximum HP
        if (fields.size() < 7 || fields[4] < 1 || fields[4] > 4) continue;
        if (HeroClip* army = _battle._allArmyArr.byId(fields[0])) {
            army->maxHp = fields[6];
            army->setNowHp(fields[5]);
        }
        Common::gpuStage->mainRender->loadHitLab(fields[1], fields[2], fields[3], fields[4]);
    }
}

void Protocol::fixLocation(const Value& text)
{
    constexpr int kNear = 40;
    std::vector<int> fields = numbers(text.toText(), "|"); // fighter, x
    HeroClip* army = fields.size() > 1 ? _battle._allArmyArr.byId(fields[0]) : nullptr;
    // The player's own heroes are not corrected. Others may differ by less than 40: a fighter at
    // 500 stays for 530 and walks for 540.
    if (army && !army->isOwn() && std::abs(army->_centerX() - fields[1]) >= kNear) army->moveTo(fields[1]);
}

// The record ---------------------------------------------------------------------------------------------------

void Protocol::initBattle(const Value& record)
{
    if (!record.isRecord()) { // a refusal
        refused(10200, record);
        return leadBack();
    }
    // An open report is accepted only where the fight has floors; there the record is the next
    // floor's, and clearData closes the report.
    if (Common::battleReportWin && !Common::fight->hasFloors) return Common::battleReportWin->backCity(); // too late
    MainUIWin& hud = *Common::mainUIWin.get();
    hud._mainBox->setVisible(!Common::fight->isDuel);
    // Must be stored before clearData, which takes the floor's picture from it.
    _battle._battleInfo = record;
    _battle.jobs->revive.takeLimits(record);
    clearData();
    setBounds();
    if (Common::fight->defendsTown) _battle.jobs->raid.initRaidExp();
    if (Common::fight->countsWaves) _battle.jobs->raid.initRaidRound();
    // From here on the record decides the kind, except that a story fight stays one. clearData and
    // setBounds above have still seen the requested kind.
    if (Common::fight.kind != BattleKind::Story) Common::fight.kind = record["BattleType"].toInt();
    _battle.jobs->loading.checkResLoad();
    if (Common::newGuideSortId == NewGuideSort::BattlePart3)
        hud.jobs->gauge.initSpBg(4000, 8000);
    else
        hud.jobs->gauge.initSpBg(record["NowAnger"].toInt(), record["MaxAnger"].toInt());
}

bool Protocol::runsAlongStreet() const
{
    return Common::fight.kind == BattleKind::Street && Common::fight.street > 0 && Common::series != Series::Trial;
}

void Protocol::setBounds()
{
    int min = 0, max = kStageWidth;
    // Reset first, because fights that don't run along a street keep these values: no further
    // area, facing right, the whole stage from 0 to 2000.
    _battle._goArea = 0;
    _battle._dir = 1;
    if (runsAlongStreet()) {
        _battle.jobs->rounds.getDisRoleX();
        int begin = SQLite::rowById("SELECT MapX FROM citylayout WHERE CityStreetId = :id AND IsBegin = 1",
                                    Common::fight.street)["MapX"]
                        .toInt();
        // A stage that begins at 1500 runs to the left: its first area is 850 to 2000 and the
        // heroes start at 1980. One that begins at 1024 or before runs to the right, from 0 to
        // 850, and they start at 50. The sign of _goArea carries the direction on to the code that
        // places the fighters.
        bool isLeftward = begin > kMiddle;
        if (isLeftward) {
            _battle._dir = -1;
            _battle._goArea = -_battle._goArea;
        }
        min = isLeftward ? kFirstArea : 0;
        max = isLeftward ? kStageWidth : kFirstArea;
        for (RoleObj* hero : team()) hero->MapX = isLeftward ? kRightStart : kLeftStart;
    }
    _battle._minMapX = _battle._minRoleX = min;
    _battle._maxMapX = _battle._maxRoleX = max;
    Common::cityDir = _battle._dir;
}

/// Removes everything that belongs to the last record.
void Protocol::clearData()
{
    _battle.jobs->teardown.removeAllRole();
    _battle.jobs->pvp.clear();
    // With a report still open, this record continues the fight on another floor; initBattle has
    // already turned the other cases away.
    if (Common::battleReportWin) {
        Common::battleReportWin->closeWinByState(false); // the fight goes on, on the next floor
        towNextLayData();
    }
    _battle.reopen();
    if (std::string floor = _battle._battleInfo["NodePic"].toText(); Common::fight->hasFloors && !floor.empty())
        Common::gpuStage->mapRender->loadBg(floor, 1);
    MainUIWin& hud = *Common::mainUIWin.get();
    hud._joystick->setTouchable(Common::fight.kind != BattleKind::ArenaTeams);
    setShown({_battle._roleLight, _battle._mgArrow, _battle._hitLine}, false);
    setShown({hud._leftBt, hud._rightBt, hud._joystick.get()}, true);
    _battle.jobs->potions.changeArrow();
    _battle.jobs->potions.showUseItem();
}

void Protocol::towNextLayData()
{
    if (!Common::fight->hasFloors) return;
    _battle.jobs->loading.forgetSoldiers();
    releaseSkills();
    // The light is taken out before the layer is emptied and put back afterwards, so that it
    // outlives the fighters of the last floor.
    _battle._roleLight->removeFromParent();
    actorLayer()->removeAll(true);
    actorLayer()->add(_battle._roleLight);
    _battle.jobs->timers.watchEnd(false);
    Common::gameMain->jobs->scenes.addTowerMovie();
    for (RoleObj* hero : team())
        if (hero->IsDead) hero->setNowHp(0); // a new level has healed him, but he stays dead
}

} // namespace battle
