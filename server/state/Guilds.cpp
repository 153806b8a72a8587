// Guilds: the part "Guilds", each with its members {UserId, Post, GuildNum}.
#include "server/State.h"

namespace
{

enum Post { Member = 1, Elder = 2, Leader = 10 };

/// The guilds at first. The other players are dealt out in turn, so that each guild has strong members.
Value begunGuilds(Peer& peer)
{
    constexpr int kPlaces = 60;
    Value guilds = deepCopy(peer.data("guilds")), all = people(peer);
    for (const Value& guild : guilds) guild.set("Members", Value::list());
    for (int place = 0, next = 0; place < kPlaces; ++place)
        for (const Value& guild : guilds)
            if (place < guild["NowNum"].toInt())
                guild["Members"].push(Value::record({{"UserId", all[next++]["UserId"]},
                                                     {"Post", place == 0  ? Leader
                                                              : place < 3 ? Elder
                                                                          : Member},
                                                     {"GuildNum", 900 - place * 15}}));
    for (const Value& guild : guilds) guild.remove("NowNum");
    return guilds;
}

} // namespace

Value guilds(Peer& peer)
{
    if (peer.player["Guilds"].isAbsent()) peer.player.set("Guilds", begunGuilds(peer));
    return peer.player["Guilds"];
}

Value ownGuild(Peer& peer)
{
    int id = peer.player["UserGuildId"].toInt();
    return id > 0 ? find(guilds(peer), "Id", id) : Value();
}

void joinGuild(Peer& peer, const Value& guild, int post)
{
    guild["Members"].push(Value::record({{"UserId", peer.player["UserId"]}, {"Post", post}, {"GuildNum", 0}}));
    change(peer, {{"UserGuildId", guild["Id"]}});
    did(peer, TaskSort::ID_39_Guild);
}

void leaveGuild(Peer& peer)
{
    Value guild = ownGuild(peer), members = guild["Members"];
    if (Value own = find(members, "UserId", peer.player["UserId"]); own.isRecord())
        members.removeAt(members.indexOf(own));
    if (guild.isRecord() && members.empty()) guilds(peer).removeAt(guilds(peer).indexOf(guild));
    change(peer, {{"UserGuildId", 0}});
}
