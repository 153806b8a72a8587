#pragma once

#include "platform/display/Image.h"

class Guild;

namespace guild
{

/// The player's progress through another guild's checkpoints, and where the arrow points.
struct Way {
    enum Arrow { Hidden, AtCheckpoint, AtChest };
    int cleared = 0; ///< number of cleared checkpoints, and so the index of the next one
    std::vector<bool> lit;
    Arrow arrow = Hidden;
    int at = 0; ///< index of the checkpoint or chest with the arrow
};
Way wayThrough(const Value& checkpoints);

/// The guild challenge "one against a hundred": the five checkpoints of another guild, with a chest behind each.
class Challenge
{
public:
    explicit Challenge(Guild& window) : _window(window) {}

    void start();
    void openGuilds();
    void fight();

private:
    void choose(const Value& guild);
    void showMap(const Value& map);
    void drawMap();
    Image* put(const std::string& name, int index, const std::string& picture, void (Challenge::*touched)(int));
    void pointAt(const Way& way);
    void touchCheckpoint(int index);
    void openChest(int index);
    void showDefender(const Value& checkpoint);

    Guild& _window;
    Value _checkPointArr;
    Ref<Container> _points; ///< everything on the map
    Value _checkPointId, _atkName;
};

} // namespace guild
