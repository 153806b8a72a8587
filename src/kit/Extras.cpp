/*
 * Separate helpers for drawing into bitmaps, for the layer of the actors and for timing. They
 * share no state of their own; what they change lies in the bitmaps they return, the stage, the
 * timers or the screen's frame rate.
 */
#include "kit/Extras.h"

#include "data/Game.h"
#include "kit/BaseUI.h"
#include "platform/display/Screen.h"
#include "platform/text/Markup.h"
#include "platform/text/TextLayout.h"
#include "stage/GpuStage.h"
#include "stage/RoleRender.h"

#include <algorithm>
#include <cmath>
#include <numbers>

Ref<Bitmap> converTextToBitmap(const std::string& html, unsigned color, int width, int height, double size,
                               const std::string& align, bool bold)
{
    TextFormat format{.size = size, .color = color, .bold = bold, .align = alignOf(align)};
    StyledText text = parseMarkup(html, format);
    TextLayout layout = layOut(text, {.align = format.align, .fixedWidth = double(width), .wrap = true});
    auto bitmap = make<Bitmap>(width, height);
    // The byte offsets refer to the parsed text, not to the html. Alignment is already part of
    // line.x, and each line is drawn in the one size and colour passed in.
    for (const auto& line : layout.lines)
        bitmap->text(text.text.substr(line.firstByte, line.endByte - line.firstByte), line.x, line.top, size, color,
                     bold);
    return bitmap;
}

Ref<Bitmap> drawRound(std::vector<double>& radii, unsigned color, double alpha)
{
    // The caller's vector is reordered. The largest radius must come first because it sets the
    // size of the bitmap and the common centre; no radii give an empty bitmap.
    std::ranges::sort(radii, std::greater());
    double largest = radii.empty() ? 0 : radii.front();
    auto bitmap = make<Bitmap>(int(2 * largest), int(2 * largest));
    for (double radius : radii) bitmap->circle(largest, largest, radius, color, alpha);
    return bitmap;
}

Ref<Bitmap> hexagon(const std::vector<double>& values, double min, double max, double rotation)
{
    std::vector<Point> corners;
    for (size_t i = 0; i < values.size(); ++i) {
        double angle = (360.0 * double(i) / double(values.size()) + rotation) * std::numbers::pi / 180;
        // With a min of 10 and a max of 50, a value of 30 lies 40 from the centre and a value of
        // 45 is held at 50, so no corner leaves the bitmap. Four values without rotation point to
        // 0, 90, 180 and 270 degrees.
        double away = std::min(values[i] + min, max);
        corners.push_back({max + away * std::cos(angle), max + away * std::sin(angle)});
    }
    auto bitmap = make<Bitmap>(int(2 * max), int(2 * max));
    bitmap->polygon(corners, unsigned(chance() * 0x1000000));
    return bitmap;
}

void showEffectInRole(const std::string& strip, double x, double y, BaseUI* window)
{
    playClip(Common::gpuStage->roleRender->_roleSprite, window->selectResArrByName(strip), {x, y}, {.fps = 0});
}

int getTextureNum()
{
    return int(std::ranges::count_if(Common::gpuStage->roleRender->_resTextureContainer, [](const auto& atlas) {
        // The class is the number before the first underscore: "3_x" counts for 3. Entries whose
        // atlas is null don't count.
        int role = Value(atlas.first.substr(0, atlas.first.find('_'))).toInt();
        return atlas.second && role >= 2 && role <= 5;
    }));
}

void delay(Object* owner, const std::function<void()>& call, Ms time, int times)
{
    // All timers start now instead of one after another: three times 350 ms means calls at 350,
    // 700 and 1050 ms. With `times` at 0 nothing is called.
    for (int i = 1; i <= times; ++i) after(owner, i * time, call);
}

void pauseMovie(Ms time)
{
    Screen::instance().setFrameRate(0);
    // The rate returns to a fixed 60, whatever it was before the pause.
    after(&Screen::instance(), time, [] { Screen::instance().setFrameRate(60); });
}
