#pragma once

#include "childclass/BecomestrongClass.h"
#include "data/Windows.h"

/// Opens after a lost fight and shows how to make the heroes stronger.
class BeComeStrong : public BecomestrongClass
{
public:
    void gotoStrengthen() override;
    void gotoSkill() override;
    void gotoRecast() override;
    void gotoAlchemy() override;
    void gotoFirst() override;
    void gotoPet() override;

private:
    void initialize() override;
};

namespace Common
{
inline Slot<BeComeStrong> becomestrongWin;
}
void openbecomestrongWindow();
