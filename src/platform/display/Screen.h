#pragma once

#include "platform/display/Container.h"

/// The top of a display tree: sends frames, touches and keys into it.
class Root : public Container
{
public:
    /// The master switch of its touches is its own `touchable`.
    virtual double stageWidth() const = 0;
    virtual double stageHeight() const = 0;
};

/// The device's screen with its two trees: the native one in device pixels lies over the game's.
/// Events: "contextCreated" at the first GPU context and after each loss, "resize".
class Screen : public Dispatcher
{
public:
    static Screen& instance();

    double fullWidth() const; ///< pixels of the device
    double fullHeight() const;
    Root* nativeRoot() const;

    /// Makes the game's tree: in the next frame `makeRoot` is called, shown, and "rootCreated" is dispatched.
    /// The logical size is drawn into `viewPort` (device pixels, fractions kept, parts may lie outside).
    void startGame(const Rect& viewPort, double width, double height, std::function<Ref<Container>()> makeRoot);
    Root* gameStage() const;     ///< the logical stage, 854 x 480; none before startGame()
    Container* gameRoot() const; ///< what makeRoot gave
    bool contextLost() const;
    /// Announces the context again to every listener, as after a loss.
    void restartContext();
    bool showStatistics = false;

    /// Frames a second, readable and changeable at any time; 0 stops the frames while timers go on.
    double frameRate() const;
    void setFrameRate(double rate);

    // For tests and tools
    void loseContext();          ///< and brings it back with the next frame
    Ref<class Bitmap> picture(); ///< draws and reads the whole screen
    /// A finger in device pixels.
    void touch(int id, TouchPhase phase, Point screen);
    void key(int code, bool down);
};
