#pragma once

#include "windows/events/Panel.h"

/// The player enters a code and gets a gift.
class Activities::GiftCode : public Panel
{
public:
    explicit GiftCode(Activities& hub);
    void use();

private:
    void fill(const Value&) override;
};

/// Free stamina, three times a day.
class Activities::Fatigue : public Panel
{
public:
    using Panel::Panel;
    void take();

private:
    void fill(const Value& period) override;
};

/// The gift for staying online. The town counts the minutes.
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
