#pragma once

#include "platform/display/Container.h"
#include "platform/time/Clock.h"

/// The root of a display tree. Its `touchable` switches all touches of the tree on or off.
class Root : public Container
{
public:
    double stageWidth() const { return _width; }
    double stageHeight() const { return _height; }
    /// Its rectangle on the screen in device pixels; it may be fractional and extend beyond the screen. More can be
    /// drawn beside it.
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

/// The device's screen with its two display trees: the game's, and above it the native one, which is measured in device
/// pixels.
/// Events: "contextCreated" when the game's tree gets its GPU context, also after each loss; "rootCreated"; "resize";
/// "touch" (target: this) for each change of a finger, before any node gets it.
class Screen : public Dispatcher
{
public:
    static Screen& instance();

    double fullWidth() const { return _native->stageWidth(); } ///< device pixels
    double fullHeight() const { return _native->stageHeight(); }
    Root* nativeRoot() const { return _native; }

    /// Creates the game's tree: the next frame calls `makeRoot`, shows its result and dispatches "rootCreated".
    /// A stage of this width and height is drawn into `viewPort`.
    void startGame(const Rect& viewPort, double width, double height, std::function<Ref<Container>()> makeRoot);
    Root* gameStage() const { return _game; }         ///< 854 x 480; null before startGame()
    Container* gameRoot() const { return _gameRoot; } ///< created by makeRoot
    double sharpness() const;                         ///< device pixels per unit of the game's stage
    bool contextLost() const;
    /// Dispatches "contextCreated" again, as after a loss.
    void restartContext() { dispatch("contextCreated"); }
    bool showStatistics = false; ///< a developer's switch: the news bar tells how long each upload to the GPU took
    /// Players often tap on after a press, and by then another control can be under the finger. Tells whether the
    /// current touch is such a tap; always false outside hitTest(). After a pause, or after 2 s of tapping, the player
    /// means what he sees.
    bool isTapOn() const { return _isTapOn; }
    /// The control that was tapped last does something else now: further taps near it are ignored.
    void ignoreRepeatedTaps() { _taps.control = "?", _taps.landed = Clock::real(); }
    /// This control shouldn't do the same twice: further taps on it are ignored, even if the finger is already down.
    void ignoreRepeatedTaps(const Node* control);
    /// A window or box has just appeared: it ignores touches for a quarter of a second, since nobody can mean it yet.
    /// `slides`: how long it takes to reach its place, in milliseconds.
    void appeared(Node* node, double slides = 0) { _newNodes.emplace_back(node, Clock::real() + slides); }
    bool isNew(const Node* node) const; ///< whether it still ignores touches, or a box around it
    /// For tests: the next tap is meant, however soon it comes.
    void forgetTaps() { _taps = {}, _newNodes.clear(); }
    /// Whether a text input has the focus. Then nodes only get "keyUp".
    bool typing = false;

    /// Frames per second; can be changed at any time. With 0 there are no frames, but timers go on.
    double frameRate() const { return _sleepRate ? _sleepRate : _frameRate; }
    void setFrameRate(double rate) { _frameRate = std::max(0.0, rate); }
    /// Replaces the frame rate while the game is in the background; 0 ends that.
    void setSleepRate(double rate) { _sleepRate = rate; }

    int drawnFrames = 0;         ///< without frames in which nothing has changed
    void loseContext();          ///< the next frame restores it
    Ref<class Bitmap> picture(); ///< draws and reads the whole screen

    // Input from the window or from a test; the nodes get it once per frame.
    void touch(int id, TouchPhase phase, Point screen); ///< the point is in device pixels
    void key(int code, bool down);

private:
    friend class App;
    struct Finger {
        Touch touch = {};
        Ref<Root> root;
        Point down = {};        ///< where it went down, in device pixels
        bool moves = false;     ///< farther than a tap rolls; until then its touch stays where it began
        bool isIgnored = false; ///< it ends outside all controls, so it presses nothing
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
    Finger fingerAt(const Input& input);
    void passNewNodes(Touch& touch);
    void releaseAll(); ///< ends all touches far outside, and releases all keys
    void enterFrame(double seconds);
    bool draw(); ///< false if nothing has changed
    void drawRoots(Painter& painter);

    Ref<Root> _native, _game;
    Ref<Container> _gameRoot;
    std::function<Ref<Container>()> _makeRoot;
    std::vector<Finger> _fingers; ///< oldest first
    std::vector<Input> _input;
    std::vector<int> _keys; ///< held
    struct {
        int finger = 0;      ///< that tapped last
        Point place;         ///< of the last tap that counted
        std::string control; ///< that it hit, with the names of its ancestors
        double landed = 0;   ///< when it came, or when the control changed after it
        double last = -1e9;  ///< when the last tap came, whether it counted or not
        bool isOver = false; ///< the control ignores further taps
    } _taps;                 ///< the current series of taps at one place
    bool _isTapOn = false;
    double _deliveredAt = 0; ///< when touches were delivered last
    double _touchedAt = 0;   ///< the earliest time at which the touches delivered now can have been made
    std::vector<std::pair<Weak<Node>, double>> _newNodes; ///< and when they appeared
    double _frameRate = 60, _sleepRate = 0;
    uint64_t _drawnChanges = 0;
    int _quietFrames = 0;
};
