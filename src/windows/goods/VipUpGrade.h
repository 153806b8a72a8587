#pragma once

#include "childclass/VipUpGradeClass.h"
#include "data/Windows.h"

/// Celebrates a new VIP level and lists its benefits.
class VipUpGrade : public VipUpGradeClass
{
public:
    explicit VipUpGrade(int beforeLv = 0, int afterLv = 0) : _beforeLv(beforeLv), _afterLv(afterLv) {}
    /// Closes it because a fight begins. The town opens it again afterwards.
    void putOff();

private:
    void initialize() override;

    int _beforeLv, _afterLv;
};

namespace Common
{
inline Slot<VipUpGrade> vipUpGradeWin;
}
void openVipUpGradeWindow(int beforeLv, int afterLv);
