#pragma once

#include "windows/events/Panel.h"

/// Rewards for stages of the first chapters that were cleared.
class Activities::SectionPass : public Panel
{
public:
    explicit SectionPass(Activities& hub);

private:
    void fill(const Value& reply) override;
    void act(const Value& stage);
};
