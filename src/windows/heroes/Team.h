#pragma once

#include "childclass/TeamClass.h"
#include "data/RoleObj.h"
#include "data/Windows.h"

#include <array>

/// The team window: the captain, up to two partners, and the other heroes on standby in a strip beside them. A change
/// is shown when the server has agreed.
class Team : public TeamClass
{
public:
    void refreshData() override;
    void gotoStandby(int index) override; ///< the partner's box: 2 or 3

private:
    static constexpr int kBoxes = 7, kFirstStandby = 4;
    enum Choosing { Nobody, Captain, Partner }; ///< the place that the player wants to fill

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
    static void goFight(RoleObj* hero, int position, std::function<void(bool agreed)> then);
    static void changePos();
    static void changed(RoleObj* speaker = nullptr);

    // The new-player guide (heroes/TeamGuide.cpp)
    void setGuide();

    std::array<Ref<RoleObj>, kBoxes + 1> _shown; ///< by box, from 1
    Choosing _orderType = Nobody;
    int _place = 0; ///< with Partner: the box to fill, 2 or 3
    Point _point;   ///< where the touch began
};

namespace Common
{
inline Slot<Team> teamWin;
}
void openTeamWindow();
