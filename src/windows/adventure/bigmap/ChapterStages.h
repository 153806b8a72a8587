#pragma once

#include "platform/base/Value.h"
#include "platform/display/Container.h"

#include <map>

class BaseUI;
class BigMap;

namespace bigmap
{

/// The stamina for a stage: the cost of one street times the number of its streets.
int costOf(int stage, bool isElite);
/// A blinking marker for the place of the player's task.
Ref<Container> taskMarker(const BaseUI& window, Point light, Point icon);

/// The stages on the map of a chapter. They are grey until the server reports them as open.
class ChapterStages
{
public:
    explicit ChapterStages(BigMap& map) : _map(map) {}

    void build();
    /// Opens the stages that the server's list contains.
    void open(const Value& records);

    Value record(int stage) const; ///< the server's record; absent if the stage is closed
    Container* point(int stage) const;

private:
    struct Stage {
        Ref<Container> point, reward;
        Value record = {};
    };
    void add(const Value& row);
    Ref<Container> rewardOf(const Value& row) const;
    bool isMarked(int stage) const;
    void showStars(Container* point, int stars) const;

    BigMap& _map;
    std::map<int, Stage> _stages;
};

} // namespace bigmap
