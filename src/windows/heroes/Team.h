#pragma once

#include "childclass/TeamClass.h"
#include "data/RoleObj.h"
#include "data/Windows.h"

#include <array>

/// Who fights: a captain, up to two partners; all others wait in a strip beside them. Every change is asked of the
/// server, and shown once it has agreed.
class Team : public TeamClass
{
public:
    void gotoStandby(int index) override; ///< the partner of box 2 or 3

private:
    static constexpr int kBoxes = 7, kFirstStandby = 4;
    enum Choosing { Nobody, Captain, Partner }; ///< whose place is to be filled

    void initialize() override;
    void drawBoxes();
    void drawHero(int box, RoleObj* hero);
    void reset();

    void touched(TouchEvent& event);
    void tapped(int box);
    void chooseCaptainBox();
    void choosePartnerBox(int box);
    void showStandby();

    void changePartner(RoleObj* hero);
    void changeCaptain(RoleObj* hero);
    void goFight(RoleObj* hero, int position, std::function<void(bool agreed)> then);
    void changePos();
    void changed(RoleObj* speaker = nullptr);

    // The new-player guide (heroes/TeamGuide.cpp)
    void setGuide();

    std::array<Ref<RoleObj>, kBoxes + 1> _shown; ///< by box, from 1
    Choosing _orderType = Nobody;
    int _place = 0; ///< the partner's
    Point _point;   ///< where the touch began
};

namespace Common
{
inline Slot<Team> teamWin;
}
void openTeamWindow();
