#pragma once

#include "platform/time/Timer.h"

class City;

namespace city
{

/// The gift for staying online. Common::onlineGiftList contains minutes. The first entry is replaced by the time when
/// that gift is due, so that the countdown goes on while there is no town.
class OnlineGift
{
public:
    explicit OnlineGift(City& city);

    /// Converts the minutes until the next gift to the time when it is due. The server sends minutes at the login,
    /// after a reconnect and at midnight.
    static void setDueTime();
    void loadOnlineGift();
    void stop() { _onlineGiftTimer->stop(); }
    void hideOnlineEntry();
    bool hasOnlineGift() const; ///< whether it can be taken now
    void nextOnlineGift();

private:
    void tick();

    City& _city;
    Ref<Timer> _onlineGiftTimer = make<Timer>(1s);
};

} // namespace city
