#pragma once

#include "kit/assets/PlayClip.h"
#include "platform/base/Value.h"

class BigMap;

namespace bigmap
{

/// The stars won in a chapter's elite stages, and the three chests that they open.
class StarChests
{
public:
    explicit StarChests(BigMap& map) : _map(map) {}

    void show(const Value& list);
    void open(int chest); ///< counted from 1
    void take();

private:
    void draw();
    void drawChest(int number, const Value& chest);

    BigMap& _map;
    Value _starSuperList, _currItem; ///< all chests, and the one that is open
    int _maxStarNum = 0, _nowSuperStarNum = 0;
    Ref<Clip> _shines[3];
};

} // namespace bigmap
