#pragma once

#include "platform/time/Timer.h"

class City;

namespace city
{

/// The gift for staying online. Common::onlineGiftList holds minutes; its first entry becomes the time at which that
/// gift is due, so that the countdown goes on while no town stands.
class OnlineGift
{
public:
    explicit OnlineGift(City& city);

    void loadOnlineGift();
    void stop() { _onlineGiftTimer->stop(); }
    void hideOnlineEntry();
    bool hasOnlineGift() const; ///< it can be taken
    void nextOnlineGift();

private:
    void tick();

    City& _city;
    Ref<Timer> _onlineGiftTimer = make<Timer>(1s);
};

} // namespace city
