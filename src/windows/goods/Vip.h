#pragma once

#include "childclass/VipClass.h"
#include "data/Windows.h"

/// The player's progress to the next VIP level, and the privileges of each level.
class Vip : public VipClass
{
public:
    static constexpr int MAX_VIP_LV = 13;

    void openVipGiftBox() override;
    void backVipList() override { setNowVIPInfoLv(_nowVIPInfoLv - 1); }
    void nextVipList() override { setNowVIPInfoLv(_nowVIPInfoLv + 1); }
    void refreshData() override;

    /// The level whose privileges are shown. After the last level follows the first one, and vice versa.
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
