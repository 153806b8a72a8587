#pragma once

#include "kit/BaseUI.h"

/// Another picture for a control, at its own size; the control's middle stays where it is.
void showPicture(Image* control, Texture* picture);

// Icons of the tables
void showIcon(Image* control, const Value& pic, double size); ///< as a square of that size
/// As large as it is, but at most so large, around a middle.
void showIconAt(Image* control, const Value& pic, Point middle, double most);

/// Plays a strip of the window's pictures once, in a second, in the middle of a control: what one has just improved
/// sparkles.
void playOver(BaseUI* window, const Node* control, const std::string& strip, std::function<void()> then = {});
