#pragma once

#include "baseClass/MyButton.h"

class JoyStick;

/// The HUD with the portraits of the team, the joystick and the combo gauge.
class MainUIWin : public Container
{
public:
    MainUIWin();

    virtual void changeRoleInfo(bool refreshPower = true);
    virtual void changeHpMp();
    virtual void fixTeamData();
    virtual bool isHaveTwoLeader();
    virtual void changeCenterReviveTip();
    virtual void changeRightReviveTip();
    virtual void showHead(bool show);
    virtual void fullHpMp(int roleId);
    virtual void allFullHpMp();
    virtual void getExpMovie(int exp);
    virtual void initSpBg(int sp, int maxSp);
    virtual void changeSp(int change, bool isAddSp = true);
    virtual void useSp();
    virtual void backUpTeam();
    virtual void forgetTeam(); ///< drops the saved line-up: the next player has another
    virtual void changeIsBattle(int roleId, bool needBackUp = true);
    virtual void changeTeamInfo(const std::vector<int>& roleIds);
    virtual void changeBattleReset();
    virtual void changeLeader(int newRoleId, int oldRoleId);
    virtual void changePartner(int leaderRoleId, int leavingRoleId);
    virtual void backUpAllRole();
    virtual void refreshTempData(const Value& fighter);
    virtual void reSetAllRole();
    virtual void outElite();
    virtual bool isHaveRole(int roleId);
    virtual bool isBattle(int roleId, int position);
    virtual int inBattleNum();
    virtual bool isThisLv(int lv);
    virtual int getRolePos(int roleId);
    virtual bool getRoleLeader(int roleId);
    virtual void hideChangeArrow();

    Ref<Container> _mainBox; ///< the portraits
    Ref<Image> _bigMpImg;
    Ref<MyButton> _leftBt, _rightBt; ///< their isTouch tells where the stick points
    Kept<JoyStick> _joystick;
};
