#pragma once

#include "platform/event/Event.h"

/// The program on its device.
/// Events, each on a real change only: "activate", "deactivate", "resume", "pause", "throttle", "exiting",
/// "networkChange", "orientationChanging" (refusable), "back" (refusable; leaves the program by default).
class App : public Dispatcher
{
public:
    static App& instance();

    struct Options {
        int width = 854, height = 480;
        bool offscreen = false; ///< no window: for tests and pictures
        std::string title;
    };
    /// Opens window, GPU context and sound; false with one clear line when that is impossible.
    bool open(const Options& options, std::string& problem);
    /// Runs frames until exit(); gives the exit code.
    int run();
    /// One frame: completions and timers, touches and keys, frame events native then game, clocks, layout, drawing.
    void frame(double seconds, bool draw = true);
    void close();

    void exit();    ///< after the running handler
    void restart(); ///< before or after exit() in the same handler: starts the program anew
    static constexpr int kRestartCode = 64;

    bool active() const { return _active; }
    void keepAwake(bool awake);
    /// Pictures and maps come and go by the hundred: the system gets back what they took. Takes some 20 ms.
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

    /// Tests raise every notice: "activate", "deactivate", "back", "networkChange", ...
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
    bool _active = true, _exiting = false, _restarting = false;
};
