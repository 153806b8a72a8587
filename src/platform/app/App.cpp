#include "platform/app/App.h"

#include "platform/app/Window.h"
#include "platform/display/Renderer.h"
#include "platform/display/Screen.h"
#include "platform/sound/Sound.h"
#include "platform/time/Clock.h"
#include "platform/time/Loop.h"
#include "platform/time/Timer.h"
#include "platform/time/Tween.h"
#include "platform/ui/Control.h"

#include <cmath>
#include <ifaddrs.h>
#include <net/if.h>
#include <SDL.h>
#include <thread>
#ifdef __GLIBC__
#include <malloc.h>
#endif

App& App::instance()
{
    static auto* app = new App;
    return *app;
}

App::~App() = default;

void App::returnMemory()
{
#ifdef __GLIBC__
    malloc_trim(0);
#endif
}

bool App::open(const Options& options, std::string& problem)
{
#ifdef __GLIBC__
    // Pictures are decoded on many threads. The memory that a large one needed must go back to the system. Blocks that
    // software renderers allocate and free in each frame are smaller and stay in the heap.
    mallopt(M_ARENA_MAX, 2);
    mallopt(M_MMAP_THRESHOLD, 2 << 20);
    mallopt(M_TRIM_THRESHOLD, 16 << 20);
    mallopt(M_TOP_PAD, 4 << 20);
#endif
    _window = std::make_unique<Window>();
    if (!_window->open(options, problem) || !Renderer::instance().begin(problem)) {
        close();
        return false;
    }
    Screen::instance().resize(_window->width(), _window->height());
    if (!options.offscreen) Sound::openDevice(); // without one the game is silent
    return true;
}

void App::close()
{
    Sound::closeDevice();
    Renderer::instance().end();
    _window.reset();
}

void App::frame(double seconds, bool draw)
{
    constexpr int kMostSteps = 8; // after a longer frame the game goes on where it was
    Screen& screen = Screen::instance();
    double rate = screen.frameRate();
    seconds = std::min(seconds, kMostSteps / rate);
    _dueSteps += seconds * rate;
    int steps = std::max(int(std::lround(_dueSteps)), 1);
    _dueSteps = std::max(_dueSteps - steps, -0.5);
    if (_window && screen.contextLost()) restoreContext();
    Loop::run();
    screen.makeGame();
    if (_window) _window->pump();
    screen.deliverInput();
    seconds /= steps;
    do {
        screen.enterFrame(seconds);
        nativeClock().advance(seconds);
        if (!Clock::isGamePaused()) gameClock().advance(seconds);
    } while (--steps > 0 && screen.frameRate() == rate); // or slow motion would begin late
    layoutPass();
    if (!draw || !_window || _window->hidden()) return;
    _window->present(); // the previous picture, if it isn't shown yet
    if (screen.draw()) _window->drawn();
}

void App::restoreContext()
{
    std::string problem;
    _window->dropContext();
    if (!_window->makeContext(problem) || !Renderer::instance().begin(problem)) return; // tried again next frame
    Screen::instance().restartContext();
    Renderer::instance().restoreTextures();
}

void App::watchNetworks()
{
    auto now = networks();
    if (std::exchange(_networks, now) != now) dispatch("networkChange");
}

int App::run()
{
    constexpr double kIdle = 1000 / 60.0;
    _networks = networks();
    every(this, 1s, [this] { watchNetworks(); });
    double last = Clock::real(), due = last;
    while (!_exiting) {
        double rate = Screen::instance().frameRate(), period = rate > 0 ? 1000 / rate : kIdle;
        // After a late frame the next ones come sooner; a long stall isn't made up for.
        due = std::max(due + period, Clock::real() - period / 2);
        std::this_thread::sleep_for(Ms(due - Clock::real()));
        double now = Clock::real();
        if (rate > 0) {
            frame((now - last) / 1000);
            // If the frame took too long, the driver finishes the picture during the next one.
            if (_window && Clock::real() < now + period) _window->present();
        } else {
            Loop::run();
            if (_window) _window->pump();
        }
        last = now;
    }
    dispatch("exiting");
    return _restarting ? kRestartCode : 0;
}

void App::exit() { _exiting = true; }
void App::restart() { _exiting = _restarting = true; }

void App::setActive(bool active)
{
    if (std::exchange(_active, active) == active) return;
    if (!active) Screen::instance().releaseAll();
    dispatch(active ? "resume" : "deactivate");
    dispatch(active ? "activate" : "pause");
}

void App::raise(const std::string& notice)
{
    if (notice == "activate" || notice == "deactivate") return setActive(notice == "activate");
    Event event(notice);
    dispatch(event);
    if (notice == "back" && !event.prevented()) exit();
}

void App::keepAwake(bool awake) { awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver(); }
std::string App::systemName() const { return SDL_GetPlatform(); }

void App::setOrientation(const std::string& orientation)
{
    if (orientation == _orientation) return;
    Event event("orientationChanging", orientation);
    dispatch(event);
    if (!event.prevented()) _orientation = orientation;
}

/// Any connection of a desktop counts as "wifi".
std::vector<App::Network> App::networks() const
{
    bool connected = false;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return {};
    for (ifaddrs* entry = first; entry; entry = entry->ifa_next) {
        bool address = entry->ifa_addr && entry->ifa_addr->sa_family != AF_PACKET;
        connected |= address && entry->ifa_flags & IFF_RUNNING && !(entry->ifa_flags & IFF_LOOPBACK);
    }
    freeifaddrs(first);
    return {{"wifi", connected}};
}
