#pragma once

#include "kit/BaseUI.h"

/// Changes a control's picture. It gets the picture's size and keeps its centre.
void showPicture(Image* control, Texture* picture);

// Icons named by the tables
void showIcon(Image* control, const Value& pic, double size); ///< scaled to a square
/// In its own size, but not larger than `most`; centred at `middle`.
void showIconAt(Image* control, const Value& pic, Point middle, double most);

/// Plays a strip of the window's pictures once over a control, for example after an upgrade.
void playOver(BaseUI* window, const Node* control, const std::string& strip);
