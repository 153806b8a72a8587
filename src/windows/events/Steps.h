#pragma once

#include "windows/events/Panel.h"

/// Rewards for levels, power or cards that were reached: a tile each.
class Activities::Steps : public Panel
{
public:
    enum Kind { Levels, Powers, Cards };
    /// `dates` is the number of its dates in the layout; `own` shows how far the player is.
    Steps(Activities& hub, Kind kind, List* list, int dates, QuadBatch* own = nullptr);

private:
    void fill(const Value& reply) override;
    void show(const Value& step);

    const Kind _kind;
    List* const _list;
    const int _dates;
    QuadBatch* const _own;
};
