#pragma once

#include "kit/MyControls.h"
#include "windows/heroes/role/EquipRankBar.h"

// How every box of the hero window shows a piece of equipment.

/// The controls for the head of a box; each may be null.
struct EquipHead {
    Image* icon = nullptr;
    Label* name = nullptr;
    EquipRankBar* rank = nullptr;
    QuadBatch* strengthenLv = nullptr;
};
void showEquip(const BaseUI* window, const EquipHead& head, const Value& equip);

/// Makes a rank bar in the layer above a label, at a distance from the label's corner.
Ref<EquipRankBar> rankBarAt(const BaseUI* window, Label* label, Point shift = {0, 28});

/// Shows one effect of an item: its name and its value. Absent values clear the labels.
void showEffect(Label* nameLabel, Label* numberLabel, const Value& name, const Value& number);

/// Colours a price: red if the player has less of what it is paid in.
void markPrice(Label* price, int owned);

/// The base value and what recasting has added; absent if there is no effect.
Value effectNumber(const Value& effect);

/// Plays the effect for a success over the middle of a control, above everything else in the box.
void sparkle(Container* box, const Node* control);
