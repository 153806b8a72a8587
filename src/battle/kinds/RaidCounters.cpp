/*
 * Shows the wave number and the collected experience of raids, and runs the countdown of the team
 * raid. The boxes are built on first use and afterwards only their digits change. When the
 * countdown reaches 0, or a caller ends it sooner, the next round is asked for and the clock is
 * taken down; a request for a harder level refills the seconds, after which initGuild3() can put
 * up a new clock.
 */
#include "battle/kinds/RaidCounters.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "battle/report/TeamBattleReport.h"
#include "data/Common.h"
#include "data/Format.h"
#include "kit/Ask.h"
#include "kit/assets/SharedAtlases.h"
#include "kit/Edges.h"
#include "kit/Visual.h"
#include "stage/actors/Atlases.h"

namespace battle
{

constexpr int kSeconds = 60;

Container* RaidCounters::addBox(const char* name, const char* background, double y)
{
    auto box = make<Container>();
    box->setName(name);
    box->setTouchable(false);
    box->setY(y);
    moveToEdge(*box, "left top");
    box->add(make<Image>(commonPicture(background)));
    _battle.add(box);
    return box;
}

void RaidCounters::initRaidRound()
{
    if (!_rounds) {
        _rounds = make<QuadBatch>();
        _rounds->move(120, 9);
        addBox("roundBox", "getnum", Common::screenHeight * 0.28)->add(_rounds);
    }
    Signs::changeRoundNum(_battle.wave(), _battle.waves(), _rounds, "numfont");
}

void RaidCounters::initRaidExp(int num)
{
    if (!_exp) {
        _exp = make<QuadBatch>();
        _exp->move(50, 32);
        addBox("ExpBox", "getexp", Common::screenHeight * 0.38)->add(_exp);
    }
    // Adds to the running total, so gains of 30 and then 20 show 50; the default of 0 just draws
    // the current total.
    Common::expRaidExpNum = _expNum += num;
    changeImgNum(_expNum, _exp, "expfont");
}

// The team raid ------------------------------------------------------------------------------------------------

void RaidCounters::initGuild3()
{
    // Does nothing while a clock is still up, so repeated calls neither restart the countdown nor
    // add a second listener.
    if (Common::fight.kind != BattleKind::TeamRaid || _timeBox || _countDownNum <= 0) return;
    Container* box = addBox("timeBox", "clockBg", Common::screenHeight * 0.2);
    _time = make<Label>(converSecondToMinString(_countDownNum),
                        TextFormat{.size = 18, .color = 0xFFFFFF, .bold = true, .align = Align::Center});
    _time->setWidth(250);
    _time->move(-10, 30);
    box->add(_time);
    _timeBox = box;
    listen(_countDownTime.get(), "timer", &_battle, [this] { tick(); });
    _countDownTime->reset();
    _countDownTime->start();
}

void RaidCounters::tick()
{
    if (!_timeBox || _countDownNum <= 0 || _battle.isBattleOver()) return;
    _time->setText(converSecondToMinString(--_countDownNum));
    // The step from 1 to 0 triggers the request; the check above then keeps further ticks from
    // sending it again.
    if (_countDownNum == 0) sendGuild3NextRound();
}

void RaidCounters::sendGuild3NextRound()
{
    if (_battle.hasNextRound()) _battle.jobs->rounds.askForRound();
    if (_timeBox) _timeBox->removeFromParent(true);
    _countDownTime->removeListeners();
    _countDownTime->stop();
    // Makes isTimed() false, which FightTimers::checkEnd() reads to decide whether an empty wave
    // must still wait for the clock.
    _countDownNum = 0;
}

void RaidCounters::sendGuild3NextHard(int nowHard, int maxHard)
{
    _countDownNum = kSeconds;
    // May go past the last level on purpose of the check in isBeyondLast(): after level 5 of 5
    // this is 6, and 6 > 5 holds.
    _currentHard = nowHard + 1;
    _maxHard = maxHard;
    releaseLooks([](const std::string& look) { return !isBossRole(leadingInt(look)); });
    // The id is read from behind the first underscore. Without one, find() gives npos, npos + 1
    // wraps to 0, and the whole name is used.
    releaseSkills([](const std::string& name) { return !isBossRole(leadingInt(name.substr(name.find('_') + 1))); });
    auto stay = [] {
        if (Common::teamBattleReportWin) Common::teamBattleReportWin->stay();
    };
    auto answered = [=, this](const Value& record) {
        _battle.jobs->rounds.nextRound(record);
        // An answer without Infos holds no new round, so the refusal is reported and the report
        // window, if it is open, is told to stay.
        if (!record["Infos"].empty()) return;
        refused(10257, record);
        stay();
    };
    ask(&_battle, 10257, {_battle._battleInfo["BattleId"], 0, _currentHard}, answered, stay);
}

} // namespace battle
