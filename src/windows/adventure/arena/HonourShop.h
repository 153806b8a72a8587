#pragma once

#include "platform/base/Value.h"

class Arena;

namespace arena
{

/// The shop where the player pays with honour.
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
    Value _id; ///< the article in the open box
};

} // namespace arena
