#pragma once

#include "platform/base/Numbers.h"
#include "platform/event/Event.h"

#include <limits>

class Node;

enum class TouchPhase : uint8_t { Began, Moved, Stationary, Ended };

/// The state of one finger at one moment: a plain value that can be copied and kept.
struct Touch {
    static constexpr int kNoFinger = std::numeric_limits<int>::min(); ///< an id that no finger has

    int id = 0;
    TouchPhase phase = TouchPhase::Began;
    Point point;                   ///< in the coordinates of the root on which it began
    Weak<Node> target;             ///< the deepest node it hit when it began
    std::vector<Weak<Node>> chain; ///< the target and its ancestors at that time

    /// The point in a node's own coordinates.
    Point in(const Node* node) const;
    /// Whether it began on the node or on something in it.
    bool belongsTo(const Node* node) const;
};

/// A change of one finger. Contains all current touches of the root, oldest first; all but the changed one are
/// stationary.
class TouchEvent : public Event
{
public:
    static constexpr const char* kType = "touch";
    explicit TouchEvent(std::vector<Touch> touches) : Event(kType, {}, true), touches(std::move(touches)) {}

    /// The first touch that belongs to the node.
    const Touch* touch(const Node* node) const;
    const Touch* touch(const Node* node, TouchPhase phase) const;

    std::vector<Touch> touches;
};

/// "keyDown" and "keyUp".
class KeyEvent : public Event
{
public:
    KeyEvent(EventType type, int code) : Event(type), code(code) {}
    int code; ///< letters and digits by their ASCII capital, space 32, enter 13, backspace 8
};
