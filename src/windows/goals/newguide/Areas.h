#pragma once

#include "platform/base/Value.h"

class BaseUI;
class Node;

/// The column ControlArea, which says where a row has its target. Touches.cpp lists the windows of all areas.
enum GuideArea {
    HudArea,
    TownArea,
    BattleArea,
    TownButtonArea,
    SkillArea,
    TeamArea,
    DungeonArea = 8,
    GoldWheelArea = 10,
    PetStoreArea = 15
};

/// The window or scene of an area. Null for the HUD, and while it is closed.
BaseUI* guideOwner(int area);
/// The target of a row, or null. Its window also sets the place of the finger.
Node* guideTarget(const Value& row);

/// Who gets a touch that the guide has caught.
enum class TouchTaker { Nobody, Stick, Target, Skills, Hud, Owner, JumpArea, TaskList };
TouchTaker takerOf(const Node* target, int area, int sort);
