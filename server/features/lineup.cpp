// The line-up and its captain.
#include "server/Features.h"

namespace
{

enum { Done = 0, NotHim = -1, NoSuchPlace = -2 };

/// Confirms a change. The client then moves the heroes by itself.
void moved(GameServer& server, int code)
{
    server.push(code, Done);
    refresh(server, Told::Silently);
    recordDeed(server, TaskSort::ID_8_BattleTime);
}

void place(GameServer& server, const Request& request)
{
    Value moves = hero(server, request.number(0));
    int position = request.number(1);
    if (moves.isAbsent() || moves["IsHead"].toBool()) return server.push(11600, NotHim);
    if (position < 0 || position == 1 || position > 3) return server.push(11600, NoSuchPlace);
    for (const Value& other : server.player["RoleList"])
        if (position && other["Position"].toInt() == position) other.set("Position", 0);
    moves.set("Position", position);
    moved(server, 11600);
    if (position) leaveCamp(server, moves);
    if (isOutside(server)) showInStreet(server);
}

/// Changes the leader of a team that was picked for one outing; the line-up stays as it is. False if there is no such
/// team.
bool leadPicked(GameServer& server, const Value& next)
{
    Value picked = outing(server)["Team"], team = Value::list({next["RoleId"]});
    if (!picked.isList() || picked.indexOf(next["RoleId"]) < 0) return false;
    for (const Value& other : picked)
        if (!(other == next["RoleId"])) team.push(other);
    pickTeam(server, team);
    return true;
}

void lead(GameServer& server, const Request& request)
{
    Value next = hero(server, request.number(0)), old = captain(server);
    if (next.isAbsent()) return server.push(11601, NotHim);
    if (!leadPicked(server, next) && !(next == old)) {
        old.merge(Value::record({{"IsHead", false}, {"Position", next["Position"]}}));
        next.merge(Value::record({{"IsHead", true}, {"Position", 1}}));
        leaveCamp(server, next);
    }
    moved(server, 11601);
    showInStreet(server);
}

const Answers lineup{{11600, place}, {11601, lead}};

} // namespace
