#pragma once

#include "windows/events/Panel.h"

/// Rewards for reaching a certain level, power or number of cards.
class Activities::Steps : public Panel
{
public:
    enum Kind { Levels, Powers, Cards };
    /// `dates`: number of the date controls in the layout. `own`: shows the player's current value.
    Steps(Activities& hub, Kind kind, List* list, int dates, QuadBatch* own = nullptr);

private:
    void fill(const Value& reply) override;
    void show(const Value& step);

    const Kind _kind;
    List* const _list;
    const int _dates;
    QuadBatch* const _own;
};
