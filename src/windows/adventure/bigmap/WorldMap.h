#pragma once

#include "platform/base/Value.h"

class BigMap;
class TouchEvent;

namespace bigmap
{

/// The towns of all chapters. The player can travel to those that are open.
class WorldMap
{
public:
    explicit WorldMap(BigMap& map) : _map(map) {}

    void show();

private:
    void openTowns(const Value& chapters);
    void travel(int chapter);

    BigMap& _map;
};

} // namespace bigmap
