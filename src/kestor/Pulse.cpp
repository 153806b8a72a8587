/*
 * Drives what repeats while the player is connected and puts the game back in order after a
 * reconnect. connetSuccess() starts the frame listener and the one-second timer: the frame watches
 * late answers, pauses the clock and fades the mask, the second guards against stalls and heals
 * the heroes. reConnect() takes the server's answer and signs the player out, rebuilds the scene
 * or sends the waiting data again.
 */
#include "kestor/Pulse.h"

#include "battle/Battle.h"
#include "battle/Jobs.h"
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "city/Jobs.h"
#include "data/Common.h"
#include "data/Inter.h"
#include "data/NewGuideSort.h"
#include "data/RoleObj.h"
#include "data/SQLite.h"
#include "hud/MainUIWin.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "native/NativeConfirm.h"
#include "platform/display/Screen.h"
#include "stage/MainRender.h"
#include "windows/goals/NewGuide.h"
#include "windows/goals/Story.h"
#include "wire/ClientSocket.h"
#include "wire/DataSendPack.h"

using namespace kestor;

constexpr double kStall = 1400; // ms between two calls of second(); more is a stall

// Only connects the timers; they run once startHeart(), requetStart() or connetSuccess() starts
// them.
Pulse::Pulse(Kestor& main) : _main(main)
{
    listen(_heartJumpTimer.get(), "timer", &main, [] { DataSendPack::SendData(20006); });
    listen(_requestTime.get(), "timer", &main, [this] { _main.jobs->natives.addLoading(); });
    listen(_t.get(), "timer", &main, [this] { second(); });
}

void Pulse::requetStart()
{
    _requestTime->reset();
    _requestTime->start();
}

void Pulse::requetStop()
{
    _requestTime->stop();
    _main.jobs->natives.removeLoading();
}

void Pulse::connetSuccess()
{
    Screen::instance().setFrameRate(Common::Fps);
    // A later connection finds the timer running, so the frame listener isn't added twice.
    if (_t->running()) return;
    listen(&_main, "enterFrame", &_main, [this] { enterFrame(); });
    // Set before the start, or the first second() would measure from 0 and take that for a stall.
    _timeNum = Clock::now();
    _t->start();
}

void Pulse::enterFrame()
{
    // After a reconnect the server may end a fight or the gold run. So there an overdue answer doesn't cause a
    // reconnect; that only happens when the socket notices that the connection is dead.
    bool isPlaying = (Common::battleWin && Common::battleWin->_battleInfo.isRecord()) || Common::parkourScene;
    _main.jobs->natives.showWaiting(pendingRequests::watch(!isPlaying));
    const ClientSocket* line = Common::socketConn;
    Clock::setGamePaused(isPlaying && line && (line->isAlertTip() || line->isConnecting()));
    // While the mask waits for a scene, a frame rate above Common::Fps is left as it is; the cap
    // returns when the mask fades or is gone.
    if (_main._mask && !_main.jobs->scenes.fadeMask()) return;
    Screen& screen = Screen::instance();
    if (screen.frameRate() > Common::Fps) screen.setFrameRate(Common::Fps);
}

void Pulse::second()
{
    guardStalls();
    if (Common::mainUIWin) regenerate();
    if (Common::cityWin && Common::isLoginFinish && Common::step > 0 && Common::newGuideWin &&
        Common::newGuideSortId == NewGuideSort::Battle)
        Common::newGuideWin->setVisible(true);
}

void Pulse::guardStalls()
{
    // A gap of 1500 ms turns touch off, and the next call on time turns it on again. While the app
    // isn't active, touch stays as it is, but the time is still noted.
    bool isStalled = Clock::now() - _timeNum > kStall;
    if (MainRender* root = _main.root(); root && _main.isActivate()) root->setTouchable(!isStalled);
    _timeNum = Clock::now();
}

void kestor::recover(RoleObj& hero, double bonusHp, double share)
{
    // At level 50, r is 0.015 + 0.009 = 0.024: of 10000 HP, 240 come back, or 24 with a share of
    // 0.1. bonusHp is added whole.
    double r = (0.015 + 0.00018 * hero.Lv) * share;
    hero.setNowHp(hero.NowHp() + r * hero.AllMaxHp() + bonusHp);
    hero.setNowMp(hero.NowMp() + r * hero.AllMaxMp());
}

void Pulse::regenerate()
{
    for (const auto& role : Common::roleInfoList) {
        RoleObj* hero = role;
        if (!hero || !hero->isRecover) continue;
        if (Common::cityWin) {
            // The town revives the dead, whereas a fight leaves them out and gives the others a
            // tenth. Without a town or a fight nobody recovers.
            hero->PassveAddHp = hero->PassveAddMp = 0;
            hero->IsDead = false;
            recover(*hero, hero->IsHead ? Common::forceAddHpNoBattle : 0);
        } else if (Common::battleWin && !hero->IsDead) {
            recover(*hero, 0, 0.1);
            Common::battleWin->jobs->casting.recoverHpMp(hero->RoleId);
        }
    }
    Common::mainUIWin->changeHpMp();
}

// The server's answer to a reconnect ---------------------------------------------------------------------

enum Reconnected { Rebuild = 1, LoggedInElsewhere = -1, EndBattle = -2, Kicked = -11 };

void Pulse::reConnect(int answer)
{
    ClientSocket* socket = Common::socketConn;
    if (!socket) return;
    _main.jobs->natives.removeLoading();
    if (MainRender* root = _main.root()) root->setTouchable(true);
    bool endsFight = answer == Rebuild || answer == EndBattle;
    if (endsFight && Common::battleReportWin) Common::battleReportWin->closeWinByState(false);
    // Kicks and Rebuild return from here. The other answers, EndBattle only with a town, go on to
    // send the data again and to tell listeners that the line is back.
    switch (answer) {
    case LoggedInElsewhere:
        return kick(Inter::Login_OverrideLogin);
    case Kicked:
        return kick(Inter::Login_OutByGameMaster);
    case Rebuild:
        _main.closeAllWinodws();
        // Its texts won't come any more.
        if (Common::storyWin && Common::storyWin->isWaiting()) Common::storyWin->closeWin();
        socket->clearDataCache();
        rebuildScene();
        // Changes may have been lost. A town that is still opening requests its tasks anyway.
        if (Common::cityWin && Common::cityWin->_isinitComplete) Common::cityWin->jobs->protocol.sendGetTaskList();
        return;
    case EndBattle:
        endBattle();
        _main.closeAllWinodws();
        if (!Common::cityWin) return;
    }
    socket->sendDataAgain();
    _main.dispatch(Kestor::LINE_IS_BACK);
}

void Pulse::kick(const std::string& reason)
{
    _main.createNativeConfirm("提示", reason);
    _main.jobs->session.backLogin();
}

void Pulse::endBattle()
{
    if (Common::battleWin || Common::parkourScene) battle::leaveFight(battle::Destination::Home);
}

void Pulse::rebuildScene()
{
    // Asked before endBattle(), which leads home and may change which scene exists.
    bool isInTown = bool(Common::cityWin);
    if (!isInTown && !Common::battleWin && !Common::parkourScene) return;
    endBattle();
    if (!isInTown) _main.dispatch(Kestor::LINE_IS_BACK); // a lesson asks for its fight again
    _main.jobs->scenes.changeWinMovie(true);
    Value chapter = chapterRow(Common::chapterId);
    // A chapter with IsFB 1 is left by a request instead of a jump, but only if the town was there
    // before.
    if (isInTown && chapter["IsFB"].toInt() == 1) return Common::cityWin->jobs->protocol.sendExitRaid();
    jumpWhenReady(chapter["CityLayoutId"].toInt());
}

void Pulse::jumpWhenReady(int cityLayoutId)
{
    // Looks again every 2 seconds until the town is complete; if the town goes away meanwhile, the
    // jump is dropped.
    if (!Common::cityWin) return;
    if (Common::cityWin->_isinitComplete) return Common::cityWin->jobs->streets.worldJump(cityLayoutId);
    after(&_main, 2s, [=, this] { jumpWhenReady(cityLayoutId); });
}
