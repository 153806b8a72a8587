#pragma once

#include "kit/BaseUI.h"

/// A slot for one worn item. Event: "select" when a touch that began on it ends.
class EquipListItem_Role : public Container
{
public:
    explicit EquipListItem_Role(const BaseUI* window);

    /// The item is red if the hero's level is too low for it.
    void show(const Value& equip, int heroLv);
    const Value& equip() const { return data; }
    bool isSelected() const { return _isSelected; }
    void setIsSelected(bool selected);

private:
    const BaseUI* _window; ///< outlives its slots
    Ref<Image> _glow, _selectedGlow, _frame, _icon, _best;
    Ref<Label> _strengthenLv;
    bool _isSelected = false;
};
