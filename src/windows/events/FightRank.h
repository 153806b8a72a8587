#pragma once

#include "windows/events/Panel.h"

/// The ranking by power, and the reward for the player's rank when it was settled.
class Activities::FightRank : public Panel
{
public:
    explicit FightRank(Activities& hub);
    void claim();

private:
    void fill(const Value& reply) override;
};
