#pragma once

#include "platform/base/Value.h"

class Guild;

namespace guild
{

/// The guilds to join, founding one, and the icons.
class Founding
{
public:
    explicit Founding(Guild& window) : _window(window) {}

    void start();
    void openGuilds();
    void update(const Value& pushed); ///< who may join has changed
    void openCreation();
    void found();
    void openIcons();

private:
    void showGuilds(const Value& guilds);
    void join(const Value& row);
    void checkName();
    void choose(const Value& icon);

    Guild& _window;
    Value _icon; ///< the row of the guild to be founded
};

} // namespace guild
