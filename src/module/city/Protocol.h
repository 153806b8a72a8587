#pragma once

#include "platform/time/Timer.h"

class City;

namespace city
{

/// What the town and the server tell each other.
class Protocol
{
public:
    explicit Protocol(City& city);

    void dataReceive(int code, const Value& body);
    void startReports(); ///< of where the leader stands
    void stopReports();

    void sendGetCityInfo(int streetId, int npcId); ///< enters a street on foot
    void sendGetCityInfoJump(int streetId, int npcId);
    void sendGetTaskList();
    void sendFinishTask(int userTaskId);
    void sendPickUp(int cityLayoutId);
    void sendOtherPlayer();
    void sendExitRaid();
    /// The story has ended: 1 with its last step, 0 with a jump. The HUD comes back.
    void sendFinishStory(int isPush);

private:
    void getCityInfo(const Value& npcs);
    void refreshNpcInfo(const Value& npcs);
    void refreshHeroInfo(const Value& heroes);
    void getRandNpcInfo(const Value& npcs);
    void getBuffId(const Value& buff);
    void otherUserMove(const Value& moves);
    void sendUserNowLocation();

    [[maybe_unused]] City& _city;
    Ref<Timer> _sendTimer;
    int _preUserMapX = 0;
};

} // namespace city
