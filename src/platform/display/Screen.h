#pragma once

#include "platform/display/Container.h"
#include "platform/time/Clock.h"

/// The top of a display tree. Its own `touchable` is the master switch of its touches.
class Root : public Container
{
public:
    double stageWidth() const { return _width; }
    double stageHeight() const { return _height; }
    /// Where it stands, in pixels of the device: fractions kept, parts may lie outside. More is drawn beside it.
    const Rect& viewPort() const { return _viewPort; }
    /// From stage coordinates to pixels of the device.
    Matrix toScreen() const;

private:
    friend class Screen;
    template <class T, class... Args> friend Ref<T> make(Args&&...);
    Root() { setRoot(this); }
    void place(const Rect& viewPort, double width, double height);

    Rect _viewPort;
    double _width = 0, _height = 0;
};

/// The device's screen with its two trees: the native one in device pixels lies over the game's.
/// Events: "contextCreated" at the first GPU context of the game's tree and after each loss, "rootCreated", "resize",
/// "touch" with each change of a finger before any node hears it (target: this).
class Screen : public Dispatcher
{
public:
    static Screen& instance();

    double fullWidth() const { return _native->stageWidth(); } ///< pixels of the device
    double fullHeight() const { return _native->stageHeight(); }
    Root* nativeRoot() const { return _native; }

    /// Makes the game's tree: in the next frame `makeRoot` is called, shown, and "rootCreated" is dispatched.
    /// The logical size is drawn into `viewPort`.
    void startGame(const Rect& viewPort, double width, double height, std::function<Ref<Container>()> makeRoot);
    Root* gameStage() const { return _game; }         ///< the logical stage, 854 x 480; none before startGame()
    Container* gameRoot() const { return _gameRoot; } ///< what makeRoot gave
    double sharpness() const;                         ///< pixels of the device for each unit of that stage
    bool contextLost() const;
    /// Announces the context again to every listener, as after a loss.
    void restartContext() { dispatch("contextCreated"); }
    bool showStatistics = false;
    /// Players tap on after a press, and by then something else can lie under the finger. Asked in hitTest(): whether
    /// this touch only repeats a tap, and another control lies at that tap's place now. After a pause, or 2 s of
    /// tapping, the player means what he sees.
    bool isTapOn() const { return _isTapOn; }
    void restFromTaps() { _taps.control = "?"; } ///< the control is the same, but does something else now
    void forgetTaps() { _taps = {}; }            ///< for tests: the next tap is meant, however soon it comes
    /// A text input has the focus: nodes hear only "keyUp".
    bool typing = false;

    /// Frames a second, readable and changeable at any time; 0 stops the frames while timers go on.
    double frameRate() const { return _sleepRate ? _sleepRate : _frameRate; }
    void setFrameRate(double rate) { _frameRate = std::max(0.0, rate); }
    /// That of a game in the background, whatever its scenes ask for meanwhile; 0 wakes it.
    void setSleepRate(double rate) { _sleepRate = rate; }

    // For tests and tools
    int drawnFrames = 0;         ///< a frame in which nothing changed keeps the last picture
    void loseContext();          ///< and brings it back with the next frame
    Ref<class Bitmap> picture(); ///< draws and reads the whole screen
    /// A finger in device pixels.
    void touch(int id, TouchPhase phase, Point screen);
    void key(int code, bool down);

private:
    friend class App;
    struct Finger {
        Touch touch = {};
        Ref<Root> root;
    };
    struct Input {
        int id; ///< of a finger, or the code of a key
        bool isKey = false, down = false;
        TouchPhase phase = TouchPhase::Began;
        Point point = {};
    };

    Screen();
    void resize(double width, double height);
    void makeGame();
    void deliverInput();
    void deliverKey(const Input& input);
    void deliverTouch(const Input& input);
    bool isAtTaps(Point place) const;
    Finger press(const Input& input);
    Finger begin(const Input& input);
    void releaseAll(); ///< fingers end far outside, held keys go up
    void enterFrame(double seconds);
    bool draw(); ///< false when the last picture still holds
    void drawRoots(Painter& painter);

    Ref<Root> _native, _game;
    Ref<Container> _gameRoot;
    std::function<Ref<Container>()> _makeRoot;
    std::vector<Finger> _fingers; ///< oldest first
    std::vector<Input> _input;
    std::vector<int> _keys; ///< held
    struct {
        Point place;
        std::string control; ///< that the last one hit, with the names of its ancestors
        double landed = 0, last = -1e9;
    } _taps; ///< at one place, without a rest
    bool _isTapOn = false;
    double _frameRate = 60, _sleepRate = 0;
    uint64_t _drawnChanges = 0;
    int _quietFrames = 0;
};
