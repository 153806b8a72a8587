// Guilds: part "Guilds", each with its members {UserId, Post, GuildNum}. Who belongs to none yet may join.
#include "server/State.h"

namespace
{

enum Post { Member = 1, Elder = 2, Leader = 10 };

Value begunGuild(Peer& peer, const Value& row, int first)
{
    Value guild = deepCopy(row), members = Value::list(), all = people(peer);
    for (int i = 0; i < row["NowNum"].toInt(); ++i)
        members.push(Value::record({{"UserId", all[(first + i * 3) % all.size()]["UserId"]},
                                    {"Post", i == 0  ? Leader
                                             : i < 3 ? Elder
                                                     : Member},
                                    {"GuildNum", 900 - i * 15}}));
    guild.set("Members", members);
    guild.remove("NowNum");
    return guild;
}

} // namespace

Value guilds(Peer& peer)
{
    if (peer.player["Guilds"].isAbsent()) {
        Value all = Value::list();
        for (const Value& row : peer.data("guilds")) all.push(begunGuild(peer, row, all.size()));
        peer.player.set("Guilds", all);
    }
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
