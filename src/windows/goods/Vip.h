#pragma once

#include "childclass/VipClass.h"
#include "data/Windows.h"

/// How far the player is on the way to the next VIP level, and what each level allows.
class Vip : public VipClass
{
public:
    static constexpr int MAX_VIP_LV = 13;

    void openVipGiftBox() override;
    void backVipList() override { setNowVIPInfoLv(_nowVIPInfoLv - 1); }
    void nextVipList() override { setNowVIPInfoLv(_nowVIPInfoLv + 1); }
    void refreshData() override;

    /// The level whose privileges are shown; beyond the last one the first one follows.
    int nowVIPInfoLv() const { return _nowVIPInfoLv; }
    void setNowVIPInfoLv(int level);

private:
    void initialize() override;

    int _nowVIPInfoLv = 1;
    Ref<Clip> _glow;
};

/// The privileges of a level (markup).
std::string vipPrivileges(int level);

namespace Common
{
inline Slot<Vip> vipWin;
}
void openVipWindow(bool isOpenFristWin = true);
