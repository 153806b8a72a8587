/*
 * Reports the result of a fight to the server, shows the panel that fits the answer and leads the
 * player out. After most fights the result goes out at once. Where a revive can be offered, that
 * offer comes first, and the result follows when the player declines. dataReceive() passes the
 * report to showReport(), while a single timer, _late, sends again or gives up when nothing comes.
 * _tries, _isRepeated and _isHaveRePort record how far this exchange has got. The ways out of the
 * fight meet in leave().
 */
#include "battle/report/BattleReport.h"

#include "battle/Battle.h"
#include "battle/report/DuelPanels.h"
#include "battle/report/RaidPanel.h"
#include "battle/report/ReliveOffer.h"
#include "battle/report/Settlement.h"
#include "city/Streets.h"
#include "data/Common.h"
#include "data/NewGuideSort.h"
#include "data/SQLite.h"
#include "hud/JoyStick.h"
#include "hud/MainUIWin.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "kit/assets/SoundAction.h"
#include "wire/ClientSocket.h"

using namespace battle;

static WindowMaker
    maker({.layout = "BattleReport", .slot = &Common::battleReportWin, .codes = {19000, 19099}, .closeOrder = 4},
          [](const Value& arg) {
              // The arguments are read by position, so their order must match the list in
              // openBattleReportWindow().
              return make<BattleReport>(arg[0].toInt(), arg[1].toInt(), arg[2].toBool(), arg[3].toBool(),
                                        arg[4].toInt(), arg[5].toInt(), arg[6].toText(), arg[7].toText());
          });
void openBattleReportWindow(int isWin, int maxHitNum, bool isTrialLast, bool isMyTownLive, int myTownNowHp,
                            int myTownMaxHp, const std::string& guildStr, const std::string& skillNotes)
{
    openWindow("BattleReport",
               {isWin, maxHitNum, isTrialLast, isMyTownLive, myTownNowHp, myTownMaxHp, guildStr, skillNotes});
}

// The first send counts too: refusals after sends 1, 2 and 3 lead to another send, a refusal after
// the fourth ends it.
constexpr int kTries = 4;
constexpr Ms kPatience = 10s;

BattleReport::BattleReport(int isWin, int maxHitNum, bool isTrialLast, bool isMyTownLive, int myTownNowHp,
                           int myTownMaxHp, const std::string& guildStr, const std::string& skillNotes)
    : BattleReportClass(false), _isWin(isWin), _myTownNowHp(myTownNowHp), _myTownMaxHp(myTownMaxHp),
      _end(*Common::fight.operator->()), _isTrialLast(isTrialLast), _isMyTownLive(isMyTownLive), _maxHitNum(maxHitNum),
      _guildStr(guildStr), _skillNotes(skillNotes), _settlement(new Settlement(*this)), _relive(new ReliveOffer(*this)),
      _raid(new RaidPanel(*this)), _duel(new DuelPanels(*this))
{
    // Only a real defeat counts as lost. Leaving a trial from the town (maxHitNum -1), the end of
    // a trial and the arena don't.
    Common::fight.isLost = !isWin && !isTrialLast && maxHitNum != kLeftTrial && !Common::fight->isArena;
}

// Defined here because the header only declares the panels' classes, and unique_ptr needs the full
// types to delete them.
BattleReport::~BattleReport() = default;

// Switches touch on the HUD's controls. initialize() turns them off and only
// closeWinByState(false) turns them on again, so a way out that skips it leaves the player unable
// to steer.
static void letSteer(bool steers)
{
    MainUIWin& hud = *Common::mainUIWin.get();
    for (Node* part : std::initializer_list<Node*>{hud._leftBt, hud._rightBt, hud._joystick.get()})
        part->setTouchable(steers);
}

void BattleReport::initialize()
{
    auto dim = make<Wide<Quad>>(Common::screenWidth, Common::screenHeight, 0x000000);
    dim->setAlpha(_end.won == Panel::Guild ? 0.5 : 0.75);
    addAt(dim, 0);
    letSteer(false);
    SoundAction::playSound(_isWin || _isTrialLast ? "win" : "lose");
    bool offersRevive = _end.offersRevive && !_isWin && !_isTrialLast && _isMyTownLive && _maxHitNum >= 0;
    // If the request is still open, only the wait starts anew; otherwise the result is sent again.
    // With _isRepeated set, the next wait that runs out on a restored connection leaves instead of
    // sending once more.
    onReconnect(this, [this] {
        if (!_tries || _isHaveRePort) return;
        _isRepeated = true;
        bool isUnderWay = awaitsAnswer(nullptr, {19002}); // it has just been repeated
        isUnderWay ? await() : sendResult();
    });
    if (!offersRevive) return sendResult();
    auto offered = [this](const Value& offer) {
        if (_tries) return; // he has already left
        // Without an offer the player is treated as if he had declined: a raid sends its result
        // now, other fights are left.
        if (!offer.isRecord()) return backCity();
        _streetId = offer["StreetId"].toInt();
        _relive->show(offer);
    };
    ask(this, 19001, {}, offered, [this] { backCity(); });
}

// The result -------------------------------------------------------------------------------------------------------

void BattleReport::sendResult()
{
    // The stars are taken from Common once and kept, because the exchange sets the shared value to
    // 0. With 3 stars, a second send still reports 3. A stored 0 also counts as taken.
    if (!_superRaidStar) _superRaidStar = std::exchange(Common::superRaidStar, 0);
    bool countsAsWon = _isWin || _isTrialLast || Common::fight.kind == BattleKind::GuildChallenge;
    battle::sendResult({countsAsWon, _maxHitNum, _skillNotes, _myTownNowHp, _guildStr, _superRaidStar});
    ++_tries;
    await();
}

/// Waits for the report. The time only counts while the server knows the player. If the result was sent twice and there
/// is still no answer, the server has already counted it, and the report was lost.
void BattleReport::await()
{
    // Cancelling first keeps a single timer running. With a working connection and no answer, the
    // result goes out at 0 s and again at 10 s, and the player leaves at 20 s.
    cancel(_late);
    _late = after(this, kPatience, [this] {
        if (!Common::socketConn->isRestored()) return await();
        _isRepeated || _tries > 1 ? leaveWithoutReport() : sendResult();
    });
}

/// Sends the result again after a refusal. After some tries the player is told why and sent home.
void BattleReport::sendAgain(int status)
{
    if (_isHaveRePort) return;
    cancel(_late);
    // The short pause replaces the long wait that sendResult() had started; the new send starts
    // its own.
    if (_tries < kTries) return void(_late = after(this, 1s, [this] { sendResult(); }));
    // After a reconnect the refusal may only mean that the earlier copy was counted, so no reason
    // is shown then.
    if (!_isRepeated) refused(19002, status);
    leaveWithoutReport();
}

/// Only the report says where the way out of a stage or a trial leads. Without it, that is the chapter's town.
void BattleReport::leaveWithoutReport()
{
    // A street already named by the revive offer is kept. If there is none and this street isn't
    // marked IsOut, 0 is passed on, which means no place.
    if (!_streetId && streetRow(Common::streetId)["IsOut"].toBool())
        _streetId =
            SQLite::rowById("SELECT CityStreetId FROM citylayout WHERE Id = :id", city::chapterPlace())["CityStreetId"]
                .toInt();
    leave(_streetId);
}

void BattleReport::dataReceive(int code, const Value& body)
{
    switch (code) {
    case 19000:
        return showReport(body);
    case 19002:
        // Only a negative status is a refusal. Any other needs no action, because the report
        // itself comes as 19000.
        if (body.toInt() < 0) sendAgain(body.toInt());
        return;
    case 19004:
        return _relive->refuse(body.toInt());
    }
}

// The report -------------------------------------------------------------------------------------------------------

/// In stages only the last street has one.
bool BattleReport::hasSettlement() const
{
    return Common::fight->hasFloors || Common::newGuideSortId == NewGuideSort::Battle ||
           streetRow(Common::streetId)["IsLast"].toBool();
}

void BattleReport::showReport(const Value& report)
{
    // A result that was sent twice may be answered twice; only the first report is shown.
    if (std::exchange(_isHaveRePort, true)) return;
    cancel(_late);
    _streetId = report["StreetId"].toInt();
    // The revive offer may still be open from before the result was sent. ReliveOffer::show()
    // makes the box visible again where it is needed.
    _container_loseBox->setVisible(false);
    switch (_isWin ? _end.won : _end.lost) {
    case Panel::Settlement:
        return hasSettlement() ? _settlement->show(report) : leave(0);
    case Panel::Relive:
        return _relive->show(report);
    case Panel::Raid:
        return _raid->show(report);
    case Panel::Duel:
        return _duel->showArena(report);
    case Panel::Guild:
        return _duel->showGuild();
    }
}

void BattleReport::startCloseTimer(int seconds, std::function<void(int left)> show)
{
    // Without a connection the countdown starts over with the full time instead of leaving.
    _closeTimer.start(this, seconds, show,
                      [=, this] { Common::socketConn->isConnect() ? backCity() : startCloseTimer(seconds, show); });
}

void BattleReport::attribute(int sortId) { _relive->choose(sortId); }
void BattleReport::nextbutten() { _settlement->nextFloor(); }

// The ways out -----------------------------------------------------------------------------------------------------

void BattleReport::backCity()
{
    if (awaitsAnswer(this, {19004})) return; // he has just paid for a revive
    // Must come before leaving, so that a revive that was requested but not granted counts as a
    // defeat again.
    _relive->giveUp();
    // In a lost raid the first call stops the countdown and sends the result, a second one waits
    // for the report, and once that is there the call leaves.
    if (_isHaveRePort || _end.lost != Panel::Raid) return leave(_streetId);
    if (_tries) return; // the dungeon's panel is about to come
    _closeTimer.stop();
    sendResult();
}

void BattleReport::closeWin()
{
    constexpr double kOutside = 1000;
    // Only the window closes here. leave() would report the defeat and end the fight that is to go
    // on.
    if (_relive->isRelive()) return closeWinByState(false);
    if (_settlement->isShown()) return _settlement->close();
    if (!_isWin) return leave(_streetId);
    if (Common::battleWin) tween(this, 0.5, easeIn)->to(Prop::x, kOutside)->onComplete([this] { leave(0); });
}

void BattleReport::closeWinByState(bool isNormal)
{
    // closeWin() and this method call each other; only `false` reaches the base class and ends the
    // chain.
    if (isNormal) return closeWin();
    letSteer(true);
    BattleReportClass::closeWin();
}

void BattleReport::leave(int streetId)
{
    // A touch, a countdown and a late timer can all end up here, and a second pass would report
    // the defeat twice.
    if (std::exchange(_isLeaving, true)) return;
    // The defeat is only final now, because the player was offered a revive. Dungeons have reported it before, too.
    if (!_isWin && _end.offersRevive && Common::series != Series::Trial)
        battle::sendResult({0, _maxHitNum, _skillNotes, _myTownNowHp, _guildStr});
    leaveFight(_isWin ? _end.winner : _end.loser, streetId);
}
