#pragma once

#include "kit/MyButton.h"

#include <memory>

class JoyStick;

namespace hud
{
class ComboGauge;
class Lineup;
class Portraits;
class TouchInput;
} // namespace hud

/// The HUD, one for the whole run: the portraits of the team, the joystick, and the operations that change the team.
/// Its jobs stand in src/hud. Needs the common atlas.
class MainUIWin : public Container, public IGuideComponent
{
public:
    MainUIWin();
    ~MainUIWin() override;

    // The portraits (hud/Portraits)
    void changeRoleInfo(bool refreshPower = true); ///< after every change of the line-up
    void changeHpMp();
    void showHead(bool show);  ///< the partners' portraits
    void getExpMovie(int exp); ///< floats it over the portraits
    void fullHpMp(int roleId); ///< heals one hero
    void allFullHpMp();        ///< heals them all

    // The leader's combo points (hud/ComboGauge)
    void initSpBg(int sp, int maxSp);
    void changeSp(int change, bool isAddSp = true); ///< `isAddSp`: may light a point
    void useSp();                                   ///< spends a point

    // The line-up (hud/Lineup): the player's own is kept until changeBattleReset() brings it back
    void fixTeamData();     ///< keeps one leader, reports a second one
    bool isHaveTwoLeader(); ///< keeps one leader
    void backUpTeam();
    void changeIsBattle(int roleId, bool needBackUp = true); ///< fights alone
    void changeTeamInfo(const std::vector<int>& roleIds);    ///< three at most, the leader first
    void changeBattleReset();
    void changeLeader(int newRoleId, int oldRoleId);
    void changePartner(int leaderRoleId, int leavingRoleId);
    void outElite();

    // Heroes with the strength that the server gives them for one fight
    void backUpAllRole();
    void refreshTempData(const Value& fighter);
    void reSetAllRole();

    bool isHaveRole(int roleId);
    int inBattleNum();
    bool isThisLv(int lv); ///< some hero has reached it
    int getRolePos(int roleId);
    bool getRoleLeader(int roleId);

    // Touches (hud/TouchInput)
    void hideChangeArrow(); ///< no choice of a leader any more
    void guideProcess(const Touch* touch = nullptr) override;
    void shooseskill(const Touch* touch);

    Ref<Container> _mainBox; ///< the portraits
    Ref<Image> _bigHeadPic, _bigMpImg;
    Ref<MyButton> _leftBt, _rightBt; ///< their isTouch tells where the stick points
    Kept<JoyStick> _joystick;

private:
    void raiseExp();

    std::unique_ptr<hud::Portraits> _portraits;
    std::unique_ptr<hud::ComboGauge> _gauge;
    std::unique_ptr<hud::Lineup> _lineup;
    std::unique_ptr<hud::TouchInput> _input;
    std::vector<Ref<Container>> _movieArr; ///< gains of experience that rise
};
