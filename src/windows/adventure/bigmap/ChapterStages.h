#pragma once

#include "platform/base/Value.h"
#include "platform/display/Container.h"

#include <map>

class BaseUI;
class BigMap;

namespace bigmap
{

/// The stamina of a run: a stage costs as often as it has streets.
int costOf(int stage, bool isElite);
/// Blinks where the player's task leads.
Ref<Container> taskMarker(const BaseUI& window, Point light, Point icon);

/// The stages on the picture of a chapter: grey until the server says that they are open.
class ChapterStages
{
public:
    explicit ChapterStages(BigMap& map) : _map(map) {}

    void build();
    /// The stages of a list from the server.
    void open(const Value& records);

    Value record(int stage) const; ///< what the server told of it, absent for a closed one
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
