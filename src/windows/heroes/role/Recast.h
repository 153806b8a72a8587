#pragma once

#include "windows/heroes/role/EquipView.h"

class Role;

namespace role
{

/// Whether recasting can't add anything to an item.
bool isFullyRecast(const Value& item);

/// Recasting adds to what the shown item raises, by chance and up to a maximum.
class Recast
{
public:
    explicit Recast(Role& role) : _role(role) {}
    void start();
    void ask(); ///< the box opens with the answer
    void callOff();
    void recast();

private:
    void show(const Value& item, const Value& preview);

    Role& _role;
    Ref<EquipRankBar> _rankBar_recastInfo;
    int _needMaterialNum = 0, _nowMaterialNum = 0, _needGameMoney = 0;
};

} // namespace role
