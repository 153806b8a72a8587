#pragma once

#include "platform/display/Container.h"

class ParkourDataModel;
class ParkourView;

/// The scene in which the hero runs along a road; Common::parkourScene.
class Parkour : public Container
{
public:
    explicit Parkour(int chapterId);

    void dataReceive(int code, const Value& body);
    /// Ends the scene. `opensTown` is false if the player leaves the game.
    void closeParkour(bool opensTown = true);

    ForwardRef<ParkourDataModel> dataModel;
    ForwardRef<ParkourView> view;

private:
    void begin(int chapterId);
    void fail(int status);
};
