#pragma once

#include "platform/event/Event.h"

/// The running program: its window, its frames, and notices from the device.
/// Events, sent only if something really changed: "activate", "deactivate", "resume", "pause", "throttle", "exiting",
/// "networkChange", "orientationChanging" and "back". Listeners can prevent the last two; "back" ends the program by
/// default.
class App : public Dispatcher
{
public:
    static App& instance();

    struct Options {
        int width = 854, height = 480;
        bool offscreen = false; ///< no window: for tests and pictures
        std::string title;
    };
    /// Opens window, GPU context and sound. On failure returns false and sets `problem` to one line for the user.
    bool open(const Options& options, std::string& problem);
    /// Runs frames until exit() is called; returns the exit code.
    int run();
    /// Runs one frame: completions and timers, touches and keys, frame events (native, then game), clocks, layout,
    /// drawing. Much is counted in frames, so on a device that draws fewer than Screen::frameRate(), each frame has
    /// several steps of events and clocks.
    void frame(double seconds, bool draw = true);
    void close();

    void exit();    ///< run() returns after the current frame
    void restart(); ///< like exit(), but the program starts again, even if exit() is called too
    static constexpr int kRestartCode = 64;
    static constexpr int kProblemCode = 2; ///< the game has said why it can't run; 1 comes from the system's loader

    bool active() const { return _active; }
    void keepAwake(bool awake);
    /// Returns freed memory to the system, after many pictures have been released. Takes some 20 ms.
    void returnMemory();
    std::string systemName() const;
    std::string orientation() const { return _orientation; }
    void setOrientation(const std::string& orientation);
    struct Network {
        std::string name;
        bool active;
        bool operator==(const Network&) const = default;
    };
    std::vector<Network> networks() const;

    /// Handles a notice of the system: "activate", "deactivate", "back", "networkChange" and so on. Tests call it, too.
    void raise(const std::string& notice);

private:
    class Window;

    App() = default;
    ~App() override;
    void restoreContext();
    void watchNetworks();
    void setActive(bool active);

    std::unique_ptr<Window> _window;
    std::string _orientation = "rotatedRight";
    std::vector<Network> _networks;
    double _dueSteps = 0; ///< what rounding has left for the next frame, -0.5 to 0.5
    bool _active = true, _exiting = false, _restarting = false;
};
