#pragma once

#include "platform/app/App.h"
#include "platform/base/Numbers.h"

struct SDL_Window;
union SDL_Event;

/// A window, or a surface nobody sees, with the graphics context that draws into it.
class App::Window
{
public:
    ~Window();
    bool open(const Options& options, std::string& problem);
    /// Anew after a loss.
    bool makeContext(std::string& problem);
    void dropContext();
    void drawn() { _drawn = true; }
    /// Shows what was drawn, once; waits until the driver is done with it.
    void present();
    /// Hands over what fingers, mouse, keys and system did.
    void pump();
    bool hidden() const { return _hidden; }
    double width() const { return _width; }
    double height() const { return _height; }

private:
    void fit();
    Point pixel(double x, double y) const; ///< of the picture, by shares of the window
    void handle(const SDL_Event& event);
    void handleMouse(const SDL_Event& event);
    void handleKey(const SDL_Event& event);

    SDL_Window* _window = nullptr;
    void *_context = nullptr, *_display = nullptr, *_surface = nullptr;
    int _width = 0, _height = 0; ///< of the picture
    bool _drawn = false, _hidden = false, _mirrored = false;
};
