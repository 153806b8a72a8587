#pragma once

#include "platform/base/Numbers.h"
#include "platform/base/Value.h"
#include "platform/time/Timer.h"

class BaseUI;
class Bitmap;
class Container;
class Node;
class QuadBatch;
class Texture;
class Xml;

/// What every part of the game does with things on the screen.
namespace IncClass
{

/// Shakes it sideways for a moment.
void judder(Node* object);
void setGray(Node* control, bool enabled = true);     ///< enables a button
void setGrayAble(Node* control, bool normal = false); ///< greys a picture or a button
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
/// Plays a strip of the window's pictures once, on the window or among the actors.
void showEffect(const std::string& strip, double x, double y, BaseUI* window);
void showEffectInRole(const std::string& strip, double x, double y, BaseUI* window);
// A number in pictures named prefix + digit, of the common atlas or of a window's
void changeImgNum(int number, QuadBatch* batch, const std::string& prefix);
void changeImgStrByRes(const std::string& text, QuadBatch* batch, const std::string& prefix, const BaseUI* window,
                       double step = 0);
inline void changeImgNumByRes(int number, QuadBatch* batch, const std::string& prefix, const BaseUI* window,
                              double step = 0)
{
    changeImgStrByRes(Value(number).toText(), batch, prefix, window, step);
}
Xml selectXmlVo(const Xml& xml, const std::string& name);

// Pictures in memory
Ref<Bitmap> converTextToBitmap(const std::string& html, unsigned color = 0xFFFFFF, int width = 20, int height = 20,
                               double size = 12, const std::string& align = "left", bool bold = false);
/// A soft halo; sorts the radii from large to small.
Ref<Bitmap> drawRound(std::vector<double>& radii, unsigned color = 0x00C0FF, double alpha = 0.06);
/// One corner for each value, as far from the middle.
Ref<Bitmap> hexagon(const std::vector<double>& values, double min, double max, double rotation = 0);
inline bool crossRect(const Rect& a, const Rect& b) { return a.intersects(b); }
void delay(Object* owner, std::function<void()> call, Ms time = 350ms, int times = 1);
void pauseMovie(Ms time); ///< stops all frames

// Asked for here and there, and without an effect
inline void setRed(Node* control, bool red = true) {}
inline void twinkle(Node* target, int repeats = 5, unsigned color = 0xFF0000, double blur = 1, double step = 0.3) {}
inline void cleartwinkle(Node* target) {}

} // namespace IncClass
