#pragma once

#include "childclass/OfflineExpClass.h"
#include "data/Windows.h"

/// The experience and gold earned while the player was offline. Each can be taken once: for free, or more of it for
/// crystals.
class OfflineExp : public OfflineExpClass
{
public:
    void freeReward() override { claim(_btn_expFreeRewarBt, _exp, false); }
    void expGemReward() override { claim(_btn_expGemRewardBt, _exp, true); }
    void goldFreeRewar() override { claim(_btn_goldFreeRewarBt, _gold, false); }
    void goldGemRewar() override { claim(_btn_goldGemRewarBt, _gold, true); }
    void selectExpGem() override { choose(_exp); }
    void selectGoldGem() override { choose(_gold); }

    static bool isWaiting(); ///< whether there is something that the player may take
    /// The level that a hero of level `lv` reaches with `exp` points of experience.
    static int getRoleAddExpAfterLv(int roleId, int lv, int64_t exp);

private:
    /// One of the two rewards.
    struct Side {
        int request;
        const char *free, *paid, *price; ///< keys of the offline info
        int* time;                       ///< in Common; 0 when nothing is left
        bool isPaid = false;             ///< whether the player wants to pay crystals for more
    };

    void initialize() override;
    void choose(Side& side);
    void claim(Node* pressed, Side& side, bool forCrystals);
    bool isEmpty(const Side& side) const;
    int amount(const Side& side) const;
    void showButtons();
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
