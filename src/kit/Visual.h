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

// What every part of the game does with things on the screen

void judder(Node* object);                            ///< shakes it sideways for a moment
void setGrayAble(Node* control, bool normal = false); ///< greys a picture or a button
void setGray(Node* control, bool enabled = true);     ///< enables a button
void setBroad(Node* text);                            ///< a thin dark outline
/// A bubble at the target; the direction is the side on which it stands.
void callOut(Node* target, const std::string& html, const std::string& direction = "any", bool lock = false);
void addMaskToBox(Container* box);
void judderFight(Node* mapLayer); ///< one jolt of the battle's ground
/// Moves there, rests, fades away; the second one fades in first and leaves while it fades.
void moveEffect(Node* object, double x, double y, bool dispose = true, double seconds = 0.5);
void moveEffect2(Node* object, double x, double y, bool dispose = true, double seconds = 0.5);
/// A picture that the tables name for a window, or the frames of a strip, cut from one of its atlases.
Ref<Texture> selectResByName(const Texture* atlas, const std::string& layout, const std::string& picName);
std::vector<Ref<Texture>> selectResArrByName(const Texture* atlas, const std::string& layout,
                                             const std::string& picName);
/// Plays a strip of the window's pictures on it, once.
void showEffect(const std::string& strip, double x, double y, BaseUI* window);
inline bool crossRect(const Rect& a, const Rect& b) { return a.intersects(b); }
// A whole number that the player types: not above `max`, or one more or less
void TextInputMax(TextInput* input, int max = -1);
void addRdsTextInput(TextInput* input, bool isAdd, int max = 99);
// A number in pictures named prefix + digit, of the common atlas or of a window's
void changeImgNum(int number, QuadBatch* batch, const std::string& prefix);
void changeImgStrByRes(const std::string& text, QuadBatch* batch, const std::string& prefix, const BaseUI* window,
                       double step = 0);
inline void changeImgNumByRes(int number, QuadBatch* batch, const std::string& prefix, const BaseUI* window,
                              double step = 0)
{
    changeImgStrByRes(Value(number).toText(), batch, prefix, window, step);
}
