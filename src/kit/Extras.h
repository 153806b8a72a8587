#pragma once

#include "platform/display/Bitmap.h"
#include "platform/io/Xml.h"
#include "platform/time/Timer.h"

// The rest of the helpers for things on the screen: no window needs them yet.

class BaseUI;

// Drawn into a bitmap
Ref<Bitmap> converTextToBitmap(const std::string& html, unsigned color = 0xFFFFFF, int width = 20, int height = 20,
                               double size = 12, const std::string& align = "left", bool bold = false);
/// A soft halo: one circle for each radius. Sorts them, the largest first.
Ref<Bitmap> drawRound(std::vector<double>& radii, unsigned color = 0x00C0FF, double alpha = 0.06);
/// One corner for each value, the further out the larger it is; degrees.
Ref<Bitmap> hexagon(const std::vector<double>& values, double min, double max, double rotation = 0);

/// showEffect() among the actors.
void showEffectInRole(const std::string& strip, double x, double y, BaseUI* window);
int getTextureNum(); ///< atlases of the hero classes 2 to 5 among the actors'

/// The first child with that `name`.
inline Xml selectXmlVo(const Xml& xml, const std::string& name) { return xml.child("name", name); }
/// So many times, each so long after the one before.
void delay(Object* owner, const std::function<void()>& call, Ms time = 350ms, int times = 1);
void pauseMovie(Ms time); ///< no frames for so long

// Without an effect
inline void setRed(Node*, bool = true) {}
inline void twinkle(Node*, int = 5, unsigned = 0xFF0000, double = 1, double = 0.3) {}
inline void cleartwinkle(Node*) {}
inline void openUrl(const std::string&, const std::string& = "_top") {}
inline void traceHitNum(int, int) {}
