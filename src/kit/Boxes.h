#pragma once

#include "kit/BaseUI.h"

/// Fades a node in, or out and then hides it. Stops an earlier fade of the same node.
void fade(Node* node, bool shown, std::function<void()> then = {});

void setShown(std::initializer_list<Node*> parts, bool shown);
/// Shows some boxes of a window and hides all others.
void showOnly(std::initializer_list<Node*> shown, std::initializer_list<Node*> all);

/// How a box is shown over its window.
struct BoxStyle {
    double darkness = 0.7;            ///< opacity of the quad that covers the screen behind it; 0 only blocks touches
    bool closesOnOutsideTouch = true; ///< a touch outside the box closes it; false: only its buttons do
    std::function<void()> onOutsideTouch; ///< instead of closeBox()
};
/// Fades in a box of the layout, in front of its neighbours and of a quad that dims the whole screen. The quad is a
/// child of the box named "_bg", so hiding the box hides it too.
void openBox(Container* box, const BoxStyle& style = {});
void closeBox(Container* box, std::function<void()> then = {});
bool isOpen(const Container* box); ///< false as soon as the box begins to fade out

/// The visible area of a container in its own coordinates, without the dimming quad.
Rect shownBounds(const Container* box);
