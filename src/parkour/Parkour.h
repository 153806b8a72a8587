#pragma once

#include "platform/display/Container.h"

class ParkourDataModel;
class ParkourView;

/// The runner, a scene of its own; Common::parkourScene.
class Parkour : public Container
{
public:
    explicit Parkour(int chapterId);

    void dataReceive(int code, const Value& body);
    /// The town opens, unless the player leaves the game altogether.
    void closeParkour(bool opensTown = true);

    Kept<ParkourDataModel> dataModel;
    Kept<ParkourView> view;

private:
    void begin(int chapterId);
    void fail(int status);
};
