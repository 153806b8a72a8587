#pragma once

#include "kit/BaseUI.h"

/// Fades a node in, or out and then hides it. A fade that still runs is stopped first.
void fade(Node* node, bool shown, std::function<void()> then = {});

void setShown(std::initializer_list<Node*> parts, bool shown);
/// Shows one box, or some, and hides all others of a window.
void showOnly(std::initializer_list<Node*> shown, std::initializer_list<Node*> all);

/// How a box lies over its window.
struct BoxStyle {
    double darkness = 0.7;          ///< of the quad that covers the screen behind it; 0 only blocks touches
    bool closesBeside = true;       ///< on a touch beside the box; false: only its buttons close it
    std::function<void()> onBeside; ///< instead of closeBox()
};
/// Shows a box of the layout above its neighbours and over a dimming quad that covers the screen, however deep the box
/// lies; fades it in. The quad is a child of the box named "_bg", so hiding the box by hand hides it too.
void openBox(Container* box, const BoxStyle& style = {});
void closeBox(Container* box, std::function<void()> then = {});
bool isOpen(const Container* box); ///< false as soon as it begins to fade away

/// What one sees of a container, in its own coordinates: without the dimming quad and what is hidden.
Rect shownBounds(const Container* box);
