#pragma once

#include "kit/Texts.h"
#include "windows/events/Panel.h"

/// Rewards for levels, power or cards that were reached: a tile each.
class Activities::Steps : public Panel
{
public:
    enum Kind { Levels, Powers, Cards };
    /// `own` shows how far the player is.
    Steps(Activities& hub, Kind kind, List* list, DateLabels begin, DateLabels end, QuadBatch* own = nullptr);

private:
    void fill(const Value& reply) override;
    void show(const Value& step);

    const Kind _kind;
    List* const _list;
    const DateLabels _begin, _end;
    QuadBatch* const _own;
};
