#pragma once

#include "platform/time/Timer.h"

#include <functional>

class City;
class Hero;

namespace city
{
struct WayTo;

/// The messages between the town and the server.
class Protocol
{
public:
    explicit Protocol(City& city);

    void dataReceive(int code, const Value& body);
    void startReports(); ///< reports where the leader is
    void stopReports();

    void sendGetCityInfo(const WayTo& way); ///< asks who is in the street where the player has arrived
    void sendGetTaskList();
    void askForMail(); ///< the town shows its button for mail if there is any
    bool sendFinishTask(int userTaskId, std::function<void()> refused); ///< false if the request has already been sent
    void sendPickUp(int cityLayoutId);
    void sendOtherPlayer();
    void sendExitRaid();
    /// Reports the end of a story and shows the HUD again. 1: it was played to the end, 0: it ended with a jump to
    /// another street.
    void sendFinishStory(int isPush);

private:
    void getTaskList(const Value& tasks);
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
    int _entry = 0;       ///< code of the request with which the player entered this street
    bool _isBack = false; ///< the tasks are requested after a reconnect
};

} // namespace city
