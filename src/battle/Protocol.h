#pragma once

#include "platform/base/Value.h"

class Battle;

namespace battle
{

/// Sends the request for a fight, and handles the battle record and the other messages of a fight.
class Protocol
{
public:
    explicit Protocol(Battle& battle) : _battle(battle) {}

    void sendStart();
    void dataReceive(int code, const Value& body);

private:
    void loadStreet();
    void leadBack();
    void initBattle(const Value& record);
    void pvpAction(const Value& text);
    void hitArmy(const Value& text);
    void fixLocation(const Value& text);
    void clearData();
    void towNextLayData();
    void setBounds();
    bool runsAlongStreet() const;

    Battle& _battle;
};

} // namespace battle
