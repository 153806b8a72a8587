/*
 * Fits a fixed 854 x 480 design into the device's screen and starts the game there. viewPort()
 * gives the centred area in the screen's own units, and screen() turns its margins back into
 * design units. The constructor subscribes to the screen's events before it calls startGame(),
 * which gets a factory for MainRender and not a finished one.
 */
#include "stage/GpuStage.h"

#include "data/Game.h"
#include "platform/display/Screen.h"
#include "stage/MainRender.h"

constexpr int kWidth = 854, kHeight = 480;

Rect GpuStage::viewPort(double fullWidth, double fullHeight)
{
    double scale = std::min(fullWidth / kWidth, fullHeight / kHeight);
    return {(fullWidth - kWidth * scale) / 2, (fullHeight - kHeight * scale) / 2, kWidth * scale, kHeight * scale};
}

Rect GpuStage::viewPort()
{
    const Screen& screen = Screen::instance();
    return viewPort(screen.fullWidth(), screen.fullHeight());
}

Rect GpuStage::screen()
{
    Rect place = viewPort();
    // On a 1024 x 480 screen the scale is 1 and the left margin 85, so the result is {-85, 0,
    // 1024, 480}.
    double x = place.x * kWidth / place.width, y = place.y * kHeight / place.height;
    return {-x, -y, kWidth + 2 * x, kHeight + 2 * y};
}

GpuStage::GpuStage()
{
    Common::screenWidth = kWidth;
    Common::screenHeight = kHeight;
    Screen& screen = Screen::instance();
    // Must come before the first texture that restores itself and is counted.
    listen(&screen, "contextCreated", this, [] { Common::mNumLostTextures = 0; });
    once(&screen, "rootCreated", this, [this, &screen] { mainRender = dynamic_cast<MainRender*>(screen.gameRoot()); });
    screen.startGame(viewPort(), kWidth, kHeight, [] { return Ref<Container>(make<MainRender>()); });
}

void GpuStage::restart() { Screen::instance().restartContext(); }
