#pragma once

#include "platform/base/Value.h"

class Guild;

namespace guild
{

/// Joining a guild, founding one, and choosing its icon.
class Founding
{
public:
    explicit Founding(Guild& window) : _window(window) {}

    void start();
    void openGuilds();
    void update(const Value& pushed); ///< called when the terms for joining a guild have changed
    void openCreation();
    void found();
    void openIcons();

private:
    void showGuilds(const Value& guilds);
    void join(const Value& row);
    void checkName();
    void choose(const Value& icon);

    Guild& _window;
    Value _icon; ///< the chosen icon for a new guild
};

} // namespace guild
