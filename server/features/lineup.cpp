// The line-up and its captain.
#include "server/Tasks.h"

namespace
{

enum { Done = 0, NotHim = -1, NoSuchPlace = -2 };

/// Confirms a change. The client then moves the heroes by itself.
void moved(Peer& peer, int code)
{
    peer.push(code, Done);
    refresh(peer, Told::Silently);
    did(peer, TaskSort::ID_8_BattleTime);
}

void place(Peer& peer, const Request& request)
{
    Value moves = hero(peer, request.number(0));
    int position = request.number(1);
    if (moves.isAbsent() || moves["IsHead"].toBool()) return peer.push(11600, NotHim);
    if (position < 0 || position == 1 || position > 3) return peer.push(11600, NoSuchPlace);
    for (const Value& other : peer.player["RoleList"])
        if (position && other["Position"].toInt() == position) other.set("Position", 0);
    moves.set("Position", position);
    moved(peer, 11600);
    if (position) leaveCamp(peer, moves);
    if (isOutside(peer)) showInStreet(peer);
}

/// Changes the leader of a team that was picked for one outing; the line-up stays as it is. False if there is no such
/// team.
bool leadPicked(Peer& peer, const Value& next)
{
    Value picked = outing(peer)["Team"], team = Value::list({next["RoleId"]});
    if (!picked.isList() || picked.indexOf(next["RoleId"]) < 0) return false;
    for (const Value& other : picked)
        if (!(other == next["RoleId"])) team.push(other);
    pickTeam(peer, team);
    return true;
}

void lead(Peer& peer, const Request& request)
{
    Value next = hero(peer, request.number(0)), old = captain(peer);
    if (next.isAbsent()) return peer.push(11601, NotHim);
    if (!leadPicked(peer, next) && !(next == old)) {
        old.merge(Value::record({{"IsHead", false}, {"Position", next["Position"]}}));
        next.merge(Value::record({{"IsHead", true}, {"Position", 1}}));
        leaveCamp(peer, next);
    }
    moved(peer, 11601);
    showInStreet(peer);
}

const Answers lineup{{11600, place}, {11601, lead}};

} // namespace
