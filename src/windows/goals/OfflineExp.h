#pragma once

#include "childclass/OfflineExpClass.h"
#include "data/Windows.h"

/// What came in while the player was away: experience and gold, each taken once, free or more for crystals.
class OfflineExp : public OfflineExpClass
{
public:
    void freeReward() override { claim(_exp, false); }
    void expGemReward() override { claim(_exp, true); }
    void goldFreeRewar() override { claim(_gold, false); }
    void goldGemRewar() override { claim(_gold, true); }
    void selectExpGem() override { choose(_exp); }
    void selectGoldGem() override { choose(_gold); }

    /// The level that a hero of the class reaches with so much experience.
    static int getRoleAddExpAfterLv(int roleId, int lv, int64_t exp);

private:
    /// One of the two rewards.
    struct Side {
        int request;
        const char *free, *paid, *price; ///< keys of the offline info
        int* time;                       ///< in Common; 0 once nothing is left
        bool isPaid = false;             ///< the crystal choice
    };

    void initialize() override;
    void choose(Side& side);
    void claim(Side& side, bool forCrystals);
    bool isEmpty(const Side& side) const;
    int64_t amount(const Side& side) const;
    void refreshWindowByData();
    void showLevels();

    Side _exp, _gold;
    Value _data_offlineInfo;
};

namespace Common
{
inline Slot<OfflineExp> offlineExpWin;
}
void openOfflineExpWindow();
