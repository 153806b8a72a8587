#pragma once

#include "platform/display/Bitmap.h"
#include "platform/io/Xml.h"
#include "platform/time/Timer.h"

// Helpers that no window uses yet.

class BaseUI;

// Renders text into a bitmap.
Ref<Bitmap> converTextToBitmap(const std::string& html, unsigned color = 0xFFFFFF, int width = 20, int height = 20,
                               double size = 12, const std::string& align = "left", bool bold = false);
/// A soft halo made of one circle per radius. Sorts the radii, largest first.
Ref<Bitmap> drawRound(std::vector<double>& radii, unsigned color = 0x00C0FF, double alpha = 0.06);
/// A radar chart with one corner for each value; `rotation` in degrees.
Ref<Bitmap> hexagon(const std::vector<double>& values, double min, double max, double rotation = 0);

/// Like showEffect(), but in the layer of the actors.
void showEffectInRole(const std::string& strip, double x, double y, BaseUI* window);
int getTextureNum(); ///< how many atlases of the hero classes 2 to 5 are loaded

/// The first child with that `name`.
inline Xml selectXmlVo(const Xml& xml, const std::string& name) { return xml.child("name", name); }
/// Calls it `times` times, each `time` after the last.
void delay(Object* owner, const std::function<void()>& call, Ms time = 350ms, int times = 1);
void pauseMovie(Ms time); ///< stops all frames for this long

// These do nothing.
inline void setRed(Node*, bool = true) {}
inline void twinkle(Node*, int = 5, unsigned = 0xFF0000, double = 1, double = 0.3) {}
inline void cleartwinkle(Node*) {}
inline void openUrl(const std::string&, const std::string& = "_top") {}
inline void traceHitNum(int, int) {}
