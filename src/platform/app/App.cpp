#include "platform/app/App.h"

#include "platform/display/Screen.h"
#include "platform/time/Loop.h"
#include "platform/time/Tween.h"
#include "platform/ui/Control.h"

App& App::instance()
{
    static auto* app = new App;
    return *app;
}

void App::frame(double seconds, bool draw)
{
    Screen& screen = Screen::instance();
    Loop::run();
    screen.makeGame();
    screen.deliverInput();
    screen.enterFrame(seconds);
    nativeClock().advance(seconds);
    gameClock().advance(seconds);
    layoutPass();
}
