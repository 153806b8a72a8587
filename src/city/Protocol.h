#pragma once

#include "platform/time/Timer.h"

#include <functional>

class City;
class Hero;

namespace city
{
struct WayTo;

/// What the town and the server tell each other.
class Protocol
{
public:
    explicit Protocol(City& city);

    void dataReceive(int code, const Value& body);
    void startReports(); ///< of where the leader stands
    void stopReports();

    void sendGetCityInfo(const WayTo& way); ///< who is in the street that the party has come into
    void sendGetTaskList();
    bool sendFinishTask(int userTaskId, std::function<void()> refused); ///< false while it is under way
    void sendPickUp(int cityLayoutId);
    void sendOtherPlayer();
    void sendExitRaid();
    /// A story has ended: 1 with its last step, 0 with a jump. The HUD comes back.
    void sendFinishStory(int isPush);

private:
    void getCityInfo(const Value& npcs);
    void refreshNpcInfo(const Value& npcs);
    void refreshHeroInfo(const Value& heroes);
    void getRandNpcInfo(const Value& npcs);
    void getBuffId(const Value& buff);
    void showAchieveEff(const Value& icons);
    void otherUserMove(const Value& moves);
    void movePet(const Hero& owner, int goal);
    void sendUserNowLocation();
    void enterAgain();

    City& _city;
    Ref<Timer> _sendTimer = make<Timer>(1s);
    int _preUserMapX = 0;
    int _entry = 0; ///< the request by which the party came into this street
};

} // namespace city
