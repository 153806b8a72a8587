#pragma once

#include "kit/MyButton.h"

#include <memory>

class JoyStick;

namespace hud
{
struct Jobs;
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

    // The team
    void fixTeamData();     ///< keeps one leader, reports a second one
    bool isHaveTwoLeader(); ///< keeps one leader
    void outElite();
    bool isHaveRole(int roleId);
    bool isBattle(int roleId, int position); ///< stands there, and leads nobody
    int inBattleNum();
    bool isThisLv(int lv); ///< some hero has reached it, a lent one too
    int getRolePos(int roleId);
    bool getRoleLeader(int roleId);

    void guideProcess(const Touch* touch = nullptr) override;
    void shooseskill(const Touch* touch);

    Ref<Container> _mainBox; ///< the portraits
    Ref<Image> _bigHeadPic, _bigMpImg;
    Ref<MyButton> _leftBt, _rightBt; ///< held by a key or the stick: ask jobs->input
    Kept<JoyStick> _joystick;

    const std::unique_ptr<hud::Jobs> jobs;

private:
    void raiseExp();

    std::vector<Ref<Container>> _movieArr; ///< gains of experience that rise
};
