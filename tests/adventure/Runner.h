/*
 * Takes the whole game from the town through the raid window into a gold run and then plays it.
 * startRun() has to come before view(), model() or play(), which need the running scene. play()
 * asks the simulated player before every frame whether to jump.
 */
#pragma once

#include "AdventureTest.h"
#include "parkour/Parkour.h"
#include "parkour/ParkourView.h"
#include "RunPlayer.h"
#include "windows/adventure/raid/Raid.h"

/// The whole game, in a gold run.
class Runner : public AdventureTest
{
protected:
    ParkourView& view() { return *Common::parkourScene->view.get(); }
    ParkourDataModel& model() { return *Common::parkourScene->dataModel.get(); }
    bool isRunning() { return Common::parkourScene && model().is(HERO_RUN); }

    void askForRun()
    {
        openRaidWindow();
        settle();
        step(0.4);
        press("raidBg1");
        press("gotoRaidBt1");
    }
    void startRun()
    {
        askForRun();
        ASSERT_TRUE(wait([&] { return isRunning(); }));
    }
    void jump()
    {
        touch(TouchPhase::Began, {100, 200});
        touch(TouchPhase::Ended, {100, 200});
    }
    void pass(double seconds)
    {
        // Whole steps of 0.1 s are made, so 0.25 s passes as three steps.
        for (double time = 0; time < seconds; time += 0.1) step(0.1);
    }
    void play(double seconds = 200)
    {
        constexpr double kFrame = 1 / 30.0;
        for (double time = 0; time < seconds && isRunning(); time += kFrame) {
            if (player.leaps(model(), *view().road, kFrame)) jump();
            step(kFrame);
        }
    }

    // Unless a test changes it, this player reacts at once, doesn't misjudge and overlooks
    // nothing.
    RunPlayer player;
};
