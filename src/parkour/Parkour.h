#pragma once

#include "platform/display/Container.h"

/// The runner, a scene of its own; Common::parkourScene.
class Parkour : public Container
{
public:
    explicit Parkour(int chapterId);

    void dataReceive(int code, const Value& body);
    void closeParkour();
};
