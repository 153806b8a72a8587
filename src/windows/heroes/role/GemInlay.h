#pragma once

#include "windows/heroes/role/EquipView.h"
#include "windows/heroes/role/Gems.h"

#include <array>

namespace role
{

/// The box for gems in the slots of the shown item.
class GemInlay
{
public:
    explicit GemInlay(Role& role) : _role(role) {}
    void start();
    void openInsertStone();
    void close();
    void addInsertStone(int slot); ///< from 1; puts one in, or takes it out
    /// Shows what the item itself gives and what its gems add.
    void refreshGemAttachPropertys();

private:
    bool set(int slot, const Value& gem); ///< false if there is already one with the same effect
    void show(int slot, const Value& gem);
    void empty(const Value& item, int slot);

    Role& _role;
    Ref<EquipRankBar> _rankBar_gemInlay;
    std::array<Value, 4> _gems;
};

} // namespace role
