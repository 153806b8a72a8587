#pragma once

#include "battle/Battle.h"
#include "battle/phases/Start.h"
#include "battle/report/BattleReport.h"
#include "city/City.h"
#include "city/TownTest.h"
#include "kestor/Jobs.h"
#include "native/NativeConfirm.h"
#include "windows/adventure/bigmap/BigMap.h"
#include "windows/goods/VipUpGrade.h"
#include "wire/ClientSocket.h"

/// The whole game, in a fight.
class FightTest : public TownTest
{
protected:
    Battle& battle() { return *Common::battleWin.get(); }
    HeroClip& leader() { return *battle()._myHero.get(); }
    /// The player's hero of this class; null if he is dead or doesn't fight.
    HeroClip* fighter(int role)
    {
        for (HeroClip* army : battle()._myArmyArr)
            if (army->_roleId == role && !army->_isDead) return army;
        return nullptr;
    }
    bool inStreet() { return Common::cityWin && city()._myHero && !main->_mask && !Common::battleWin; }
    bool inFight() { return Common::battleWin && battle()._myHero && !main->_mask; }
    bool isOn() { return inFight() && battle().isOn(); }

    /// Opens a fight without the window that usually does; the id is built as on the server.
    void openFight(int kind) { battle::startFight(kind, kind * 100 + 1); }
    /// From the town into a stage, through the chapter map.
    void enterStage(int stage = 7)
    {
        openBigMapWindow();
        settle();
        tap("box_" + std::to_string(stage));
        step(0.4);
        tap("btn_flyMapBt");
        ASSERT_TRUE(wait([&] { return inFight(); }));
    }

    // What a player does: one finger holds the stick, the other one presses the buttons.
    void steer(int side)
    {
        if (side == _side) return;
        if (_side) touch(TouchPhase::Ended, onStage({120 + 60.0 * _side, 400}), 1);
        _side = side;
        if (!side) return;
        touch(TouchPhase::Began, onStage({120, 400}), 1);
        touch(TouchPhase::Moved, onStage({120 + 60.0 * side, 400}), 1);
    }
    void press(const std::string& button, double seconds = 0.05) { press(find(button), seconds); }
    void press(Node* node, double seconds = 0.05)
    {
        Rect size = node->localBounds();
        Point centre = node->toScreen({size.x + size.width / 2, size.y + size.height / 2});
        Screen::instance().forgetTaps();
        touch(TouchPhase::Began, centre, 2);
        step(seconds);
        touch(TouchPhase::Ended, centre, 2);
    }
    /// The control of this name that can be pressed, or null.
    static Node* shown(const Container* box, const std::string& name)
    {
        for (int i = 0; i < box->count(); ++i) {
            Node* node = box->childAt(i);
            if (!node->visible() || !node->touchable()) continue;
            if (node->name() == name) return node;
            auto* inner = dynamic_cast<Container*>(node);
            if (Node* found = inner ? shown(inner, name) : nullptr) return found;
        }
        return nullptr;
    }
    HeroClip* nearestFoe()
    {
        HeroClip* nearest = nullptr;
        auto way = [&](const HeroClip& army) { return std::abs(army._centerX() - leader()._centerX()); };
        for (HeroClip* army : battle()._enemyArmyArr)
            if (army->visible() && !army->_isDead && (!nearest || way(*army) < way(*nearest))) nearest = army;
        return nearest;
    }
    /// Steers towards the nearest enemy. Returns his distance, negative = to the left.
    int approach()
    {
        HeroClip* foe = nearestFoe();
        int way = foe ? foe->_centerX() - leader()._centerX() : 400 * Common::cityDir;
        steer(std::abs(way) > 90 ? (way > 0 ? 1 : -1) : 0);
        return way;
    }

    /// Closes the news of a VIP level, which covers the street.
    static void readNews()
    {
        if (Common::vipUpGradeWin) Common::vipUpGradeWin->closeWin();
    }
    /// Answers questions: reconnects, but never leaves the game.
    void answer()
    {
        readNews();
        const char* button = Common::socketConn->isAlertTip() ? "confirm" : "cancel";
        if (NativeConfirm::isAnyOpen() && isShown(button)) tap(button);
    }
    /// Waits, and reconnects when the game asks for it.
    virtual void pass(double seconds)
    {
        for (int i = 0; i < seconds * 4; ++i) answer(), step(0.25), settle();
    }
    /// From the login screen into the game, on any connection.
    void comeBack()
    {
        for (int i = 0; i < 60 && !Common::isLoginFinish; ++i) {
            answer();
            if (isShown("joingamebutten")) tap("joingamebutten");
            pass(1);
        }
        EXPECT_TRUE(Common::isLoginFinish);
    }
    /// The phone ends the game, and the player starts it again.
    void startAnew()
    {
        steer(0);
        server->drop();
        main->jobs->session.backLogin();
        comeBack();
    }
    /// Whether the leader can walk in the street. He may leave it, or open a window there. He tries for a while,
    /// because the game takes no touches in the second after a hang.
    bool canWalk()
    {
        readNews();
        double before = city()._myHero->x();
        auto hasWalked = [&] { return !inStreet() || isWindowOpen() || std::abs(city()._myHero->x() - before) > 20; };
        bool mayWalk = hasWalked();
        for (int tries = 8; tries > 0 && !mayWalk; --tries) {
            steer(tries % 2 ? -1 : 1);
            step(0.7);
            settle();
            mayWalk = hasWalked();
        }
        steer(0);
        return mayWalk;
    }

    void kill(HeroClip& killer, HeroClip& army)
    {
        for (HeroClip* each : {&killer, &army}) each->setVisible(true);
        killer.setCenterX(army._centerX());
        killer._skillObj = {.HitHeight = 400, .HitLeft = 20, .HitRight = 20};
        killer._isHiting = false;
        army.setNowHp(1);
        battle().attackAction(&killer);
    }

    /// Plays by hand until the report shows, since some fights have no auto-battle.
    void playByHand()
    {
        for (int i = 0; i < 6000 && Common::battleWin && !Common::battleReportWin; ++i) {
            if (isOn() && std::abs(approach()) < 120 && isOn()) press(i % 12 ? "skillBt1" : "skillBt2");
            step(0.05);
        }
        steer(0);
    }

    /// The codes of the fight's requests since the last clearRequests(), repeated ones once. Wounded fighters use
    /// potions by themselves (10256).
    std::string asked(bool withPotions = true)
    {
        std::string codes;
        int last = 0;
        for (const Request& request : server->requests()) {
            if (request.code == 10256 && !withPotions) continue;
            bool ofFight = request.code / 100 == 102 || request.code / 100 == 190 || request.code == 11502;
            if (ofFight && request.code != last) codes += std::to_string(last = request.code) + " ";
        }
        return codes;
    }

private:
    int _side = 0;
};
