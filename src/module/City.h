/*
 * Declares the town scene as a BaseUI whose operations are virtual and whose state is public.
 * Other code can therefore call it through a City reference, as the helpers in namespace city hold
 * one, and read or change the fields directly. Nothing here guards the fields, so whoever writes
 * them has to keep them consistent.
 */
#pragma once

#include "baseClass/BaseUI.h"

// The name is enough for the declarations here, so including this header doesn't pull in the whole
// class.
class Hero;

/// The town scene.
class City : public BaseUI
{
public:
    City();

    // A call made from the constructor of City would not reach an override in a derived class.
    virtual void refreshPH();
    virtual void refreshPHInfo();
    virtual void refreshNowSp();
    virtual void refreshStrengthenTimer();
    virtual void refreshAchieveData();
    virtual void refreshMailData();
    virtual void refreshShowMail();
    virtual void refreshActivityStatus();
    virtual void refreshSkillBt();
    virtual void changeRedDot();
    virtual void refreshButtonBox();
    virtual void refreshDaily(bool flag);
    virtual void showChatNum();
    virtual void checkDownloadButton();
    virtual void openDownloadWindow();
    virtual void changeOpenLvBtn();
    virtual void showEquipPick(const Value& equips);
    virtual void getNew();
    virtual void getNewNoGuide();
    virtual void hideOtherHero();
    virtual void worldJump(int cityLayoutId);
    virtual void sendExitRaid();
    virtual void sendGetRoleAgain();
    virtual void stopGather();
    virtual void uiButtonDo(const Touch* touch, const std::string& name);
    virtual Point coverBoxPos() const;
    virtual Point topBoxPos() const;
    virtual Point box1Pos() const;
    virtual Point box2Pos() const;
    virtual void taskNew(const Touch* touch);
    virtual void showButton(bool show);
    virtual void chooseTaskByNew();
    virtual void sendGoFightByNew(int battleId);
    virtual void readyCloseWin();
    virtual void storyTimerStart(int ms);
    virtual bool hasOnlineGift() const;
    virtual void nextOnlineGift();

    bool _isinitComplete = false; ///< the town takes its replies
    bool _isLoading = false;      ///< the scene mask stays
    int _loadingNum = 0;
    Kept<Hero> _myHero; ///< the leader, once the street has its heroes
    // These references are null until they are assigned, so code that may run earlier has to check
    // them.
    Ref<Label> _userName, _headLv;
    Ref<Image> _headPic;
};
