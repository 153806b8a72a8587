/*
 * Gives the game its picture and its input: either an SDL window or an offscreen EGL surface, both
 * with an OpenGL ES 3 context. open() comes first, as it sets the picture size that fit() and
 * pixel() calculate with. In each frame pump() passes the waiting events to handle(), which sends
 * touches and keys to Screen and notices to App; drawn() then marks a new picture, and present()
 * shows it once. `_window` stays null offscreen, which selects the EGL branches and turns event
 * handling off.
 */
#include "platform/app/Window.h"

#include "platform/display/Changes.h"
#include "platform/display/Renderer.h"
#include "platform/display/Screen.h"
#include "platform/ui/TextInput.h"

#include <EGL/egl.h>
#include <EGL/eglext.h>
#include <SDL.h>

// Separate touch ids, because both fingers of the mouse can be down at the same time.
constexpr int kMouse = -1, kMirroredMouse = -2;

// The context goes first, while the window or surface that it draws on still exists.
App::Window::~Window()
{
    dropContext();
    if (_window) {
        SDL_DestroyWindow(_window);
        SDL_Quit();
    }
    if (_surface) eglDestroySurface(_display, _surface);
}

bool App::Window::open(const Options& options, std::string& problem)
{
    // Lets Mesa's drivers use a thread of their own, and silences their messages.
    setenv("mesa_glthread", "true", 0);
    // The 0 keeps a value that the user has already set in the environment.
    setenv("MESA_DEBUG", "silent", 0);
    _width = options.width;
    _height = options.height;
    if (options.offscreen) return makeContext(problem);

    // Hints are set before SDL_Init(), which reads some of them, such as the choice of video
    // driver.
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1"); // uploads on another thread need an EGL context to share
    // With these two, SDL doesn't derive mouse events from touches or touches from the mouse;
    // otherwise one press would reach Screen twice.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");     // the input method shows the letters that become a character
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1"); // else the back key ends the game at once
    // Without a display SDL would take a driver that shows nothing.
    if (App::instance().systemName() == "Linux")
        SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11");
    if (SDL_Init(SDL_INIT_VIDEO) != 0) {
        problem = "There is no display to open a window on: start the game from a desktop session, or set DISPLAY";
        return false;
    }
    SDL_StopTextInput(); // until an input has the focus, no input method may catch the keys that steer the game
    // These attributes apply to windows and contexts created later, so they must precede
    // SDL_CreateWindow().
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    _window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, _width, _height,
                               SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI);
    if (!_window) {
        problem = std::string("The window does not open: ") + SDL_GetError();
        return false;
    }
    if (!makeContext(problem)) return false;
    // On a high-density display the window can have more pixels than requested: 854 x 480 at a
    // factor of 2 becomes 1708 x 960. That is then the picture's size, which later changes of the
    // window leave alone.
    SDL_GL_GetDrawableSize(_window, &_width, &_height);
    fit();
    return true;
}

/// Scales the picture to the window and centres it. The window can change its size, for example by a split screen or an
/// unfolded phone, but the game keeps its own, which all positions depend on.
void App::Window::fit()
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(_window, &width, &height);
    // The smaller factor makes the whole picture fit, with equal bars on two sides. A picture of
    // 854 x 480 in a window of 1708 x 1080 gets min(2, 2.25) = 2, so `place` is 0, 60, 1708, 960.
    double scale = std::min(double(width) / _width, double(height) / _height);
    // A window without area keeps the previous `place`, so pixel() doesn't divide by a width of 0.
    if (scale <= 0) return;
    Renderer::instance().place = {(width - _width * scale) / 2, (height - _height * scale) / 2, _width * scale,
                                  _height * scale};
}

// Reverses fit(). As the bars are equal, width + 2 * x of `place` is the window's width again.
// With `place` at 0, 60, 1708, 960 and a picture of 854 x 480, the fractions 0.5, 0.5 give 427,
// 240. A touch on a bar gives a position outside the picture: the top edge becomes y = -30.
Point App::Window::pixel(double x, double y) const
{
    const Rect& place = Renderer::instance().place;
    double scale = _width / place.width;
    return {(x * (place.width + 2 * place.x) - place.x) * scale, (y * (place.height + 2 * place.y) - place.y) * scale};
}

bool App::Window::makeContext(std::string& problem)
{
    if (_window) {
        _context = SDL_GL_CreateContext(_window);
        if (!_context) {
            problem = std::string("The graphics driver offers no OpenGL ES 3.0, which the game needs: ") +
                      SDL_GetError() + ". Please update the driver.";
            return false;
        }
        // Swaps wait for the display's refresh, which avoids tearing.
        SDL_GL_SetSwapInterval(1);
        return true;
    }
    const EGLint configuration[] = {
        EGL_SURFACE_TYPE, EGL_PBUFFER_BIT, EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_RED_SIZE, 8, EGL_ALPHA_SIZE, 8,
        EGL_NONE};
    const EGLint size[] = {EGL_WIDTH, _width, EGL_HEIGHT, _height, EGL_NONE};
    const EGLint version[] = {EGL_CONTEXT_MAJOR_VERSION, 3, EGL_NONE};
    EGLConfig config;
    EGLint count = 0;
    // Display and surface outlive dropContext(), so a repeated call reuses them and makes just the
    // context anew.
    if (!_display) _display = eglGetPlatformDisplay(EGL_PLATFORM_SURFACELESS_MESA, nullptr, nullptr);
    if (eglInitialize(_display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API) &&
        eglChooseConfig(_display, configuration, &config, 1, &count) && count > 0) {
        if (!_surface) _surface = eglCreatePbufferSurface(_display, config, size);
        _context = eglCreateContext(_display, config, EGL_NO_CONTEXT, version);
        if (_context && eglMakeCurrent(_display, _surface, _surface, _context)) return true;
    }
    problem = "No graphics without a display here. Please install libegl1 and libgl1-mesa-dri.";
    return false;
}

// Does nothing without a context, so the destructor can call it even after open() has failed
// early.
void App::Window::dropContext()
{
    if (!_context) return;
    if (_window) {
        SDL_GL_DeleteContext(_context);
    } else {
        // EGL puts off destroying a context that is still current, so it is released first.
        eglMakeCurrent(_display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
        eglDestroyContext(_display, _context);
    }
    _context = nullptr;
}

void App::Window::present()
{
    // Clearing the flag makes further calls harmless: App calls this after a frame that was quick
    // enough, and again before the next drawing.
    if (std::exchange(_drawn, false) && _window) SDL_GL_SwapWindow(_window);
}

void App::Window::pump()
{
    SDL_Event event;
    while (_window && SDL_PollEvent(&event)) handle(event);
    // Looked up after the loop, because the events may have moved the focus.
    TextInput* input = TextInput::focused();
    if (_window && input && !SDL_IsTextInputActive()) input->clearFocus(); // the player has closed a phone's keyboard
}

// Handles the keys that edit; characters arrive separately as SDL_TEXTINPUT. Repeated key events
// come here too, so holding Backspace goes on deleting.
static void editText(TextInput& input, const SDL_Keysym& key)
{
    constexpr std::pair<int, TextInput::Key> keys[] = {{SDLK_BACKSPACE, TextInput::Backspace},
                                                       {SDLK_DELETE, TextInput::Delete},
                                                       {SDLK_RETURN, TextInput::Enter},
                                                       {SDLK_KP_ENTER, TextInput::Enter},
                                                       {SDLK_LEFT, TextInput::Left},
                                                       {SDLK_RIGHT, TextInput::Right},
                                                       {SDLK_UP, TextInput::Up},
                                                       {SDLK_DOWN, TextInput::Down},
                                                       {SDLK_HOME, TextInput::Home},
                                                       {SDLK_END, TextInput::End}};
    for (auto [code, edit] : keys)
        if (key.sym == code) input.pressKey(edit);
    if (key.sym != SDLK_v || !(key.mod & KMOD_CTRL)) return;
    // SDL hands out a copy of the clipboard, which the caller must free.
    char* pasted = SDL_GetClipboardText();
    input.type(pasted);
    SDL_free(pasted);
}

void App::Window::handle(const SDL_Event& event)
{
    App& app = App::instance();
    switch (event.type) {
    case SDL_QUIT:
        return app.exit();
    case SDL_APP_WILLENTERBACKGROUND:
        return app.raise("deactivate");
    case SDL_APP_DIDENTERFOREGROUND:
        return app.raise("activate");
    case SDL_RENDER_DEVICE_RESET: // a phone has taken the context away, and SDL made an empty one
        // Adopts the new context in place of the dead pointer, so that dropContext() has a valid
        // one to delete. The next App::frame() sees the loss and rebuilds everything.
        _context = SDL_GL_GetCurrentContext();
        return Screen::instance().loseContext();
    case SDL_WINDOWEVENT:
        ++redrawRequests; // the window may have lost its contents: draw them again
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) fit();
        // While `_hidden` is set, App::frame() skips drawing but still runs its steps. A notice
        // that repeats the current state is ignored by App.
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) _hidden = true, app.raise("deactivate");
        if (event.window.event == SDL_WINDOWEVENT_RESTORED) _hidden = false, app.raise("activate");
        return;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
    case SDL_MOUSEMOTION:
        return handleMouse(event);
    case SDL_FINGERDOWN:
    case SDL_FINGERUP:
    case SDL_FINGERMOTION: {
        // SDL gives finger positions as fractions of the window, just what pixel() takes.
        const SDL_TouchFingerEvent& finger = event.tfinger;
        TouchPhase phase = event.type == SDL_FINGERDOWN ? TouchPhase::Began
                           : event.type == SDL_FINGERUP ? TouchPhase::Ended
                                                        : TouchPhase::Moved;
        return Screen::instance().touch(int(finger.fingerId), phase, pixel(finger.x, finger.y));
    }
    case SDL_TEXTINPUT:
        if (TextInput* input = TextInput::focused()) input->type(event.text.text);
        return;
    case SDL_KEYDOWN:
        // The focused input gets the key first, but the game receives it as well.
        if (TextInput* input = TextInput::focused()) editText(*input, event.key.keysym);
        return handleKey(event);
    case SDL_KEYUP:
        return handleKey(event);
    }
}

/// The mouse is one finger; with Ctrl a second one mirrors it about the centre.
void App::Window::handleMouse(const SDL_Event& event)
{
    bool motion = event.type == SDL_MOUSEMOTION;
    if (!motion && event.button.button != SDL_BUTTON_LEFT) return;
    // Movement without the left button is hovering, which a finger can't do.
    if (motion && !(event.motion.state & SDL_BUTTON_LMASK)) return;
    int windowWidth = 0, windowHeight = 0;
    // Mouse positions count in window units, which can be larger than pixels, so they are divided
    // by this size and not by the drawable one.
    SDL_GetWindowSize(_window, &windowWidth, &windowHeight);
    Point point = pixel(double(motion ? event.motion.x : event.button.x) / windowWidth,
                        double(motion ? event.motion.y : event.button.y) / windowHeight);
    TouchPhase phase = motion                              ? TouchPhase::Moved
                       : event.type == SDL_MOUSEBUTTONDOWN ? TouchPhase::Began
                                                           : TouchPhase::Ended;
    Screen& screen = Screen::instance();
    screen.touch(kMouse, phase, point);
    // Decided at the press and kept until the next one: if Ctrl is released during a drag, the
    // second finger still gets its end.
    if (phase == TouchPhase::Began) _mirrored = SDL_GetModState() & KMOD_CTRL;
    // In a picture of 854 x 480, a press at 100, 50 puts the second finger at 754, 430.
    if (_mirrored) screen.touch(kMirroredMouse, phase, {_width - point.x, _height - point.y});
}

void App::Window::handleKey(const SDL_Event& event)
{
    int code = event.key.keysym.sym;
    bool down = event.type == SDL_KEYDOWN;
    if (code == SDLK_ESCAPE || code == SDLK_AC_BACK) {
        // One press counts once, however long the key is held. It leaves a focused input first;
        // without one it raises "back", which ends the program unless a listener prevents that.
        if (!down || event.key.repeat) return;
        TextInput* input = TextInput::focused();
        return input ? input->clearFocus() : App::instance().raise("back");
    }
    // SDL names letter keys by their small letters; the game gets capitals, so 'a' (97) becomes
    // 'A' (65).
    if (code >= 'a' && code <= 'z') code -= 'a' - 'A';
    // SDL's codes for keys without a character, such as the arrows, have bit 30 set and are
    // dropped here.
    if (code < 256) Screen::instance().key(code, down);
}
