#pragma once

#include "platform/base/Numbers.h"
#include "platform/base/Value.h"
#include "platform/time/Timer.h"

class BaseUI;
class Container;
class Node;
class QuadBatch;
class Texture;
class TextInput;
class TouchEvent;

// Small visual helpers for all parts of the game

/// Whether a touch ends on the control on which it began; a finger that slides off presses nothing.
bool isTap(const TouchEvent& event, const Node* control);
bool isShown(const Node* node);                       ///< it and all its parents are on the stage and visible
void judder(Node* object);                            ///< shakes it sideways for a moment
void setGrayAble(Node* control, bool normal = false); ///< greys a picture or a button
void setGray(Node* control, bool enabled = true);     ///< enables a button
void setBroad(Node* text);                            ///< adds a thin dark outline
/// Shows a bubble at the target; `direction` is the side on which it appears.
void callOut(Node* target, const std::string& html, const std::string& direction = "any", bool lock = false);
void addMaskToBox(Container* box);
void judderFight(Node* mapLayer); ///< shakes the ground of a fight once
/// Moves a node, waits, then fades it out. moveEffect2() fades it in first, and moves it while it fades out.
void moveEffect(Node* object, double x, double y, bool dispose = true, double seconds = 0.5);
void moveEffect2(Node* object, double x, double y, bool dispose = true, double seconds = 0.5);
/// A picture by its name in the table `background_res`, or the frames of a strip.
Ref<Texture> selectResByName(const Texture* atlas, const std::string& layout, const std::string& picName);
std::vector<Ref<Texture>> selectResArrByName(const Texture* atlas, const std::string& layout,
                                             const std::string& picName);
/// Plays a strip of the window's pictures on it once.
void showEffect(const std::string& strip, double x, double y, BaseUI* window);
inline bool crossRect(const Rect& a, const Rect& b) { return a.intersects(b); }
// For text fields with a number: limits it to `max`, or adds or subtracts one
void TextInputMax(TextInput* input, int max = -1);
void addRdsTextInput(TextInput* input, bool isAdd, int max = 99);
// Shows a number with pictures named prefix + digit, from the common atlas or a window's
void changeImgNum(int number, QuadBatch* batch, const std::string& prefix);
void changeImgStrByRes(const std::string& text, QuadBatch* batch, const std::string& prefix, const BaseUI* window,
                       double step = 0);
inline void changeImgNumByRes(int number, QuadBatch* batch, const std::string& prefix, const BaseUI* window,
                              double step = 0)
{
    changeImgStrByRes(Value(number).toText(), batch, prefix, window, step);
}
