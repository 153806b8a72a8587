#pragma once

#include "windows/events/Panel.h"

/// Rewards for clearing stages of the first chapters.
class Activities::SectionPass : public Panel
{
public:
    explicit SectionPass(Activities& hub);

private:
    void fill(const Value& reply) override;
    void act(const Value& stage);
};
