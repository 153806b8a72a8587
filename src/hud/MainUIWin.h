#pragma once

#include "kit/MyButton.h"

#include <memory>

class JoyStick;

namespace hud
{
struct Jobs;
} // namespace hud

/// The HUD, made when the player signs in: the portraits of the team, the joystick, and the functions that change the
/// team. Its jobs are in src/hud. Needs the common atlas.
class MainUIWin : public Container, public IGuideComponent
{
public:
    MainUIWin();
    ~MainUIWin() override;

    // The portraits (hud/Portraits)
    void changeRoleInfo(bool refreshPower = true); ///< call it after every change of the team
    void changeHpMp();
    void showHead(bool show);  ///< shows or hides the partners' portraits
    void getExpMovie(int exp); ///< shows the gain rising over the portraits
    void fullHpMp(int roleId); ///< heals one hero
    void allFullHpMp();        ///< heals all heroes

    // The team
    void fixTeamData();     ///< makes sure that there is only one leader, and reports a second one
    bool isHaveTwoLeader(); ///< the same without a report; true if there was a second one
    void outElite();
    bool isHaveRole(int roleId);
    bool isBattle(int roleId, int position); ///< whether he is at this position and isn't the leader
    int inBattleNum();
    bool isThisLv(int lv); ///< whether a hero has reached this level; in some fights these are borrowed heroes
    int getRolePos(int roleId);
    bool getRoleLeader(int roleId);

    void guideProcess(const Touch* touch = nullptr) override;
    void shooseskill(const Touch* touch);

    Ref<Container> _mainBox; ///< the portraits
    Ref<Image> _bigHeadPic, _bigMpImg;
    Ref<MyButton> _leftBt, _rightBt; ///< pressed by a key or the stick; ask jobs->input instead
    ForwardRef<JoyStick> _joystick;

    const std::unique_ptr<hud::Jobs> jobs;

private:
    void raiseExp();

    std::vector<Ref<Container>> _movieArr; ///< texts with gained experience that are still rising
};
