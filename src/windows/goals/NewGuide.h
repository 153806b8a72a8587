#pragma once

#include "kit/BaseUI.h"
#include "platform/time/Timer.h"

/// The new-player guide.
class NewGuide : public BaseUI
{
public:
    NewGuide(Value onEnd = {}, Value onCompeteFunc = {}, int state = 100);

    virtual void setPosByControl(int x, int y);
    virtual void setPosForce(int x, int y);
    virtual void sendNewGuideStep();
    virtual void createTeamName();
    virtual void playNewMovie();
    virtual void openBattleWinByNew(int battleId);
    virtual void initData2(int step, int sortId);
    virtual void getNpc();
    virtual void findRoad();
    virtual void showTalk();

    int batteleId = 0;
    Ref<Timer> finTaskTimer;
};
