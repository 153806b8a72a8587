#pragma once

#include "windows/events/Panel.h"

/// The ranking by power, and what the player's place at the settlement brings.
class Activities::FightRank : public Panel
{
public:
    explicit FightRank(Activities& hub);
    void claim();

private:
    void fill(const Value& reply) override;
};
