#pragma once

#include "platform/base/Value.h"

class Arena;

namespace arena
{

/// What honour buys.
class HonourShop
{
public:
    explicit HonourShop(Arena& window) : _window(window) {}

    void start();
    void enter();
    void show(const Value& shop);
    void buy();

private:
    void choose(const Value& article);

    Arena& _window;
    Value _id; ///< of the article in the box
};

} // namespace arena
