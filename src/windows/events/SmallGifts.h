#pragma once

#include "windows/events/Panel.h"

/// A code that the player types for a gift.
class Activities::GiftCode : public Panel
{
public:
    explicit GiftCode(Activities& hub);
    void use();

private:
    void fill(const Value&) override;
};

/// Stamina, three times a day.
class Activities::Fatigue : public Panel
{
public:
    using Panel::Panel;
    void take();

private:
    void fill(const Value& period) override;
};

/// The gift for staying online: the town counts its minutes.
class Activities::OnlineGift
{
public:
    explicit OnlineGift(Activities& hub) : _hub(hub) {}
    void ask();

private:
    void show(const Value& goods);
    void take(const Value& goods);

    Activities& _hub;
};
