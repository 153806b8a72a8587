// Guilds: the part "Guilds", each with its members {UserId, Post, GuildNum}.
#include "server/Features.h"

namespace
{

/// The initial guilds. They get the other players in turn, so that each one has strong members.
Value begunGuilds(GameServer& server)
{
    constexpr int kPlaces = 60;
    Value guilds = deepCopy(server.data("guilds")), all = people(server);
    for (const Value& guild : guilds) guild.set("Members", Value::list());
    // Players are dealt out place by place, and a guild drops out once its NowNum is reached. As
    // next only moves forward, nobody joins two guilds. Place 0 is the Leader with a GuildNum of
    // 900, places 1 and 2 are Elders with 885 and 870, and place 59 still has 15.
    for (int place = 0, next = 0; place < kPlaces; ++place)
        for (const Value& guild : guilds)
            if (place < guild["NowNum"].toInt())
                guild["Members"].push(Value::record({{"UserId", all[next++]["UserId"]},
                                                     {"Post", place == 0  ? GuildPost::Leader
                                                              : place < 3 ? GuildPost::Elder
                                                                          : GuildPost::Member},
                                                     {"GuildNum", 900 - place * 15}}));
    // Joining and leaving change only Members, so a stored count would soon be wrong.
    for (const Value& guild : guilds) guild.remove("NowNum");
    return guilds;
}

} // namespace

// Built at first use and kept in the player, so changes made through the returned value last.
Value guilds(GameServer& server)
{
    if (server.player["Guilds"].isAbsent()) server.player.set("Guilds", begunGuilds(server));
    return server.player["Guilds"];
}

Value ownGuild(GameServer& server)
{
    int id = server.player["UserGuildId"].toInt();
    // An id of 0 means no guild, and then the list isn't even built.
    return id > 0 ? find(guilds(server), "Id", id) : Value();
}

void joinGuild(GameServer& server, const Value& guild, int post)
{
    guild["Members"].push(Value::record({{"UserId", server.player["UserId"]}, {"Post", post}, {"GuildNum", 0}}));
    change(server, {{"UserGuildId", guild["Id"]}});
    recordDeed(server, TaskSort::ID_39_Guild);
}

void leaveGuild(GameServer& server)
{
    // The guild has to be looked up before UserGuildId becomes 0 below, or it could no longer be
    // found.
    Value guild = ownGuild(server), members = guild["Members"];
    if (Value lent = hero(server, featureState(server, "Mercenary")["Id"].toInt()); lent.isRecord())
        leaveCamp(server, lent);
    if (Value own = find(members, "UserId", server.player["UserId"]); own.isRecord())
        members.removeAt(members.indexOf(own));
    if (guild.isRecord() && members.empty()) guilds(server).removeAt(guilds(server).indexOf(guild));
    change(server, {{"UserGuildId", 0}});
}
