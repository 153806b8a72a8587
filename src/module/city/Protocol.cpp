/*
 * Passes City:: names to notBuilt(), both for what is received and for what is sent. Codes, bodies
 * and ids aren't read, and nothing here sets _sendTimer or changes _preUserMapX.
 */
#include "module/city/Protocol.h"

#include "common/Windows.h"

namespace city
{

// Keeps a reference and no copy, so the City must outlive this object. Reports don't begin here:
// startReports() is a call of its own.
Protocol::Protocol(City& city) : _city(city) {}
void Protocol::dataReceive(int code, const Value& body) { notBuilt("City::dataReceive"); }
void Protocol::startReports() { notBuilt("City::startReports"); }
void Protocol::stopReports() { notBuilt("City::stopReports"); }
void Protocol::sendGetCityInfo(int streetId, int npcId) { notBuilt("City::sendGetCityInfo"); }
// Differs from sendGetCityInfo() in its label only.
void Protocol::sendGetCityInfoJump(int streetId, int npcId) { notBuilt("City::sendGetCityInfoJump"); }
void Protocol::sendGetTaskList() { notBuilt("City::sendGetTaskList"); }
void Protocol::sendFinishTask(int userTaskId) { notBuilt("City::sendFinishTask"); }
void Protocol::sendPickUp(int cityLayoutId) { notBuilt("City::sendPickUp"); }
void Protocol::sendOtherPlayer() { notBuilt("City::sendOtherPlayer"); }
void Protocol::sendExitRaid() { notBuilt("City::sendExitRaid"); }
void Protocol::sendFinishStory(int isPush) { notBuilt("City::sendFinishStory"); }

} // namespace city
