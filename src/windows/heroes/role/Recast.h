#pragma once

#include "windows/heroes/role/EquipView.h"

class Role;

namespace role
{

/// Whether recasting can't add any more to an item.
bool isFullyRecast(const Value& item);

/// The box for recasting, which raises the effects of the shown item by chance, up to a maximum.
class Recast
{
public:
    explicit Recast(Role& role) : _role(role) {}
    void start();
    void ask(); ///< the box opens when the answer comes
    void callOff();
    void recast();

private:
    void show(const Value& item, const Value& preview);

    Role& _role;
    Ref<EquipRankBar> _rankBar_recastInfo;
    int _needMaterialNum = 0, _nowMaterialNum = 0, _needGameMoney = 0;
};

} // namespace role
