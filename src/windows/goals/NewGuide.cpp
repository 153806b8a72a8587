#include "windows/goals/NewGuide.h"

#include "data/NotBuilt.h"
#include "data/Windows.h"

NewGuide::NewGuide(Value onEnd, Value onCompeteFunc, int state) : BaseUI("NewGuide", true) {}

void NewGuide::setPosByControl(int x, int y) { notBuilt("NewGuide::setPosByControl"); }
void NewGuide::setPosForce(int x, int y) { notBuilt("NewGuide::setPosForce"); }
void NewGuide::clearfingerClick(bool isClear) { notBuilt("NewGuide::clearfingerClick"); }
void NewGuide::sendNewGuideStep() { notBuilt("NewGuide::sendNewGuideStep"); }
void NewGuide::sendStep(int step) { notBuilt("NewGuide::sendStep"); }
void NewGuide::setStep(int step) { notBuilt("NewGuide::setStep"); }
void NewGuide::initData2(int step, int sortId) { notBuilt("NewGuide::initData2"); }
void NewGuide::openBattleWinByNew(int battleId) { notBuilt("NewGuide::openBattleWinByNew"); }
void NewGuide::loadCompleteNew() { notBuilt("NewGuide::loadCompleteNew"); }
bool NewGuide::checkBattleOverNew() { return notBuilt("NewGuide::checkBattleOverNew"), false; }
void NewGuide::report() { notBuilt("NewGuide::report"); }
void NewGuide::newguideMove() { notBuilt("NewGuide::newguideMove"); }
void NewGuide::getNpc() { notBuilt("NewGuide::getNpc"); }
void NewGuide::findRoad() { notBuilt("NewGuide::findRoad"); }
void NewGuide::showTalk() { notBuilt("NewGuide::showTalk"); }
void NewGuide::playNewMovie() { notBuilt("NewGuide::playNewMovie"); }
void NewGuide::createTeamName() { notBuilt("NewGuide::createTeamName"); }
void NewGuide::fingerClickTask() { notBuilt("NewGuide::fingerClickTask"); }
void NewGuide::changeLeader1() { notBuilt("NewGuide::changeLeader1"); }
void NewGuide::changeLeader2() { notBuilt("NewGuide::changeLeader2"); }
