#pragma once

#include "kit/MyControls.h"
#include "windows/heroes/role/EquipRankBar.h"

// How every box of the hero window shows a piece of equipment.

/// The controls of its head; each may be missing.
struct EquipHead {
    Image* icon = nullptr;
    Label* name = nullptr;
    EquipRankBar* rank = nullptr;
    QuadBatch* strengthenLv = nullptr;
};
void showEquip(const BaseUI* window, const EquipHead& head, const Value& equip);

/// Right above a label, moved from its corner.
Ref<EquipRankBar> rankBarAt(const BaseUI* window, Label* label, Point shift = {0, 28});

/// One line: what an item raises, and by how much. Absent values empty it.
void showEffect(Label* nameLabel, Label* numberLabel, const Value& name, const Value& number);

/// Base value and what recasting has added; absent without an effect.
Value effectNumber(const Value& effect);

/// The spark of a success, in the middle of a control; all layers of the box lie beneath it.
void sparkle(Container* box, const Node* control);
