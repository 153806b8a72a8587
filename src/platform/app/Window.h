#pragma once

#include "platform/app/App.h"
#include "platform/base/Numbers.h"

struct SDL_Window;
union SDL_Event;

/// A window, or an invisible surface, with its graphics context.
class App::Window
{
public:
    ~Window();
    bool open(const Options& options, std::string& problem);
    /// Also called after the context was lost.
    bool makeContext(std::string& problem);
    void dropContext();
    void drawn() { _drawn = true; }
    /// Shows the drawn picture unless it is shown already; waits until the driver has finished it.
    void present();
    /// Handles all waiting events: touches, mouse, keys, system.
    void pump();
    bool hidden() const { return _hidden; }
    double width() const { return _width; }
    double height() const { return _height; }

private:
    void fit();
    Point pixel(double x, double y) const; ///< position in the picture; x and y are given as fractions of the window
    void handle(const SDL_Event& event);
    void handleMouse(const SDL_Event& event);
    void handleKey(const SDL_Event& event);

    SDL_Window* _window = nullptr;
    void *_context = nullptr, *_display = nullptr, *_surface = nullptr;
    int _width = 0, _height = 0; ///< size of the picture
    bool _drawn = false, _hidden = false, _mirrored = false;
};
