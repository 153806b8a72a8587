#pragma once

#include "kit/BaseUI.h"
#include "platform/time/Timer.h"

/// The new-player guide. Until it is built every question is answered as if none ran.
class NewGuide : public BaseUI
{
public:
    NewGuide(Value onEnd = {}, Value onCompeteFunc = {}, int state = 100);

    // For whoever shows what the guide teaches
    virtual void setPosByControl(int x, int y);          ///< where the finger belongs
    virtual void setPosForce(int x, int y);              ///< moves it at once
    virtual void clearfingerClick(bool isClear = false); ///< hides the finger; true shows it again
    virtual void sendNewGuideStep();                     ///< saves, and shows the next row
    virtual void sendStep(int step);                     ///< only saves
    virtual void setStep(int step);                      ///< shows that row
    virtual void initData2(int step, int sortId);        ///< begins anew with the sort and step of Common

    // What happens in the game
    virtual void openBattleWinByNew(int battleId);
    virtual void loadCompleteNew();    ///< a guided battle has loaded
    virtual bool checkBattleOverNew(); ///< true: the guide goes on with the battle that has ended
    virtual void report();             ///< a fight's report has closed
    virtual void newguideMove();
    virtual void getNpc();
    virtual void findRoad();
    virtual void showTalk();
    virtual void playNewMovie();
    virtual void createTeamName();
    virtual void fingerClickTask();
    virtual void changeLeader1();
    virtual void changeLeader2();

    int batteleId = 0;
    Ref<Timer> finTaskTimer;
};
