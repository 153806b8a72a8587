#pragma once

#include "platform/display/Image.h"

class Guild;

namespace guild
{

/// The way through another guild's checkpoints: which one is next, and what the arrow shows.
struct Way {
    enum Arrow { Hidden, AtCheckpoint, AtChest };
    int cleared = 0; ///< from the first on; also the index of the next one
    std::vector<bool> lit;
    Arrow arrow = Hidden;
    int at = 0; ///< the index where the arrow stands
};
Way wayThrough(const Value& checkpoints);

/// One against a hundred: another guild, its five checkpoints, the chest behind each.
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
    Ref<Container> _points; ///< what the map shows now
    Value _checkPointId, _atkName;
};

} // namespace guild
