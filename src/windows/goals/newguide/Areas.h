#pragma once

#include "platform/base/Value.h"

class BaseUI;
class Node;

/// Where the guide's rows find their targets: column ControlArea. Touches.cpp lists the windows of all areas.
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

/// The window or scene of an area; none for the HUD, and while it is closed.
BaseUI* guideOwner(int area);
/// Asks the row's area for its control, which also tells the finger its place.
Node* guideTarget(const Value& row);

/// Who gets a touch that the guide has caught.
enum class TouchTaker { Nobody, Stick, Target, Skills, Hud, Owner, JumpArea, TaskList };
TouchTaker takerOf(const Node* target, int area, int sort);
