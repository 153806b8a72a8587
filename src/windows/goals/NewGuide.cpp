#include "windows/goals/NewGuide.h"

#include "data/Windows.h"

NewGuide::NewGuide(Value onEnd, Value onCompeteFunc, int state) : BaseUI("NewGuide", true) {}

void NewGuide::setPosByControl(int x, int y) { notBuilt("NewGuide::setPosByControl"); }
void NewGuide::setPosForce(int x, int y) { notBuilt("NewGuide::setPosForce"); }
void NewGuide::sendNewGuideStep() { notBuilt("NewGuide::sendNewGuideStep"); }
void NewGuide::createTeamName() { notBuilt("NewGuide::createTeamName"); }
void NewGuide::playNewMovie() { notBuilt("NewGuide::playNewMovie"); }
void NewGuide::openBattleWinByNew(int battleId) { notBuilt("NewGuide::openBattleWinByNew"); }
void NewGuide::initData2(int step, int sortId) { notBuilt("NewGuide::initData2"); }
void NewGuide::getNpc() { notBuilt("NewGuide::getNpc"); }
void NewGuide::findRoad() { notBuilt("NewGuide::findRoad"); }
void NewGuide::showTalk() { notBuilt("NewGuide::showTalk"); }
