// Guilds: founding, joining, the hall and its posts.
#include "server/State.h"

#include "platform/time/Clock.h"

namespace
{

enum Post { Member = 1, Elder = 2, Leader = 10 };
enum JoinType { Free = 1, Asked = 2, Closed = 3 };
constexpr int kPrice = 300, kWait = 3600;

Value record(Peer& peer, const Value& guild)
{
    Value record = guild.copy();
    record.remove("Members");
    record.merge(Value::record({{"NowNum", guild["Members"].size()}, {"IsDoing", guild["IsDoing"].toBool()}}));
    return record;
}

Value memberRecord(Peer& peer, const Value& member)
{
    Value record = card(peer, member["UserId"].toInt());
    record.merge(member);
    if (member["UserId"] == peer.player["UserId"]) record.set("GuildNum", peer.player["guildPoints"].toInt());
    return record;
}

void tellMember(Peer& peer, const Value& member) { peer.push(13013, Value::list({memberRecord(peer, member)})); }

void list(Peer& peer, const Request&)
{
    Value list = Value::list();
    for (const Value& guild : guilds(peer)) list.push(record(peer, guild));
    peer.push(13001, list);
}

void checkName(Peer& peer, const Request& request)
{
    peer.push(13006, find(guilds(peer), "Name", request.field(0)).isRecord() ? -1 : 0);
}

void found(Peer& peer, const Request& request)
{
    enum { Founded = 0, Refused = -1 };
    std::string name = request.field(0);
    auto refuse = [&](const char* why) {
        say(peer, why);
        peer.push(13000, Refused);
    };
    if (ownGuild(peer).isRecord()) return refuse("您已经有公会了");
    if (name.empty() || find(guilds(peer), "Name", name).isRecord()) return refuse("公会名称已存在");
    if (!spend(peer, "Money", kPrice)) return refuse("晶石不足，无法创建公会");
    Value guild = Value::record({{"Id", guilds(peer).size() + 100},
                                 {"Name", name},
                                 {"IconId", std::max(1, request.number(1))},
                                 {"Lv", 1},
                                 {"MaxNum", 15},
                                 {"Info", "新会开张，茶水自备。"},
                                 {"GuildType", Asked},
                                 {"LimitLv", 1},
                                 {"Members", Value::list()}});
    guilds(peer).push(guild);
    joinGuild(peer, guild, Leader);
    peer.push(13000, Founded);
}

/// Guilds that take applications accept the player after a few seconds.
void join(Peer& peer, const Request& request)
{
    enum { Done = 0, Gone = -1, Full = -2, TooEarly = -3, Applied = -4, TooLow = -5 };
    Value guild = find(guilds(peer), "Id", request.number(0));
    int type = guild["GuildType"].toInt();
    auto answer = [&](int status) { peer.push(13003, status); };
    if (guild.isAbsent() || type == Closed || ownGuild(peer).isRecord()) return answer(Gone);
    if (guild["Members"].size() >= guild["MaxNum"].toInt()) return answer(Full);
    if (part(peer, "Guild")["Left"].toReal() + kWait > Clock::unixSeconds()) return answer(TooEarly);
    if (guild["IsDoing"].toBool()) return answer(Applied);
    if (peer.player["UserLv"].toInt() < guild["LimitLv"].toInt()) return answer(TooLow);
    if (type == Asked) {
        guild.set("IsDoing", true);
        later(peer, 8, [&peer, guild] {
            guild.remove("IsDoing");
            if (ownGuild(peer).isRecord()) return;
            joinGuild(peer, guild);
            say(peer, guild["Name"].text() + "已同意您的申请");
        });
    } else {
        joinGuild(peer, guild);
    }
    answer(Done);
}

void leave(Peer& peer, const Request&)
{
    Value own = find(ownGuild(peer)["Members"], "UserId", peer.player["UserId"]);
    if (own["Post"].toInt() == Leader && ownGuild(peer)["Members"].size() > 1) return say(peer, "请先移交会长职位");
    leaveGuild(peer);
    part(peer, "Guild").set("Left", Clock::unixSeconds());
}

// The guild hall ----------------------------------------------------------------------------------

Value ownMember(Peer& peer) { return find(ownGuild(peer)["Members"], "UserId", peer.player["UserId"]); }
bool mayRun(Peer& peer) { return ownMember(peer)["Post"].toInt() >= Elder; }

void showHall(Peer& peer, const Request&)
{
    Value guild = ownGuild(peer), members = Value::list();
    if (guild.isAbsent()) return change(peer, {{"UserGuildId", 0}});
    for (const Value& member : guild["Members"]) members.push(memberRecord(peer, member));
    Value hall = record(peer, guild);
    hall.merge(Value::record({{"NowPost", ownMember(peer)["Post"]},
                              {"HireNum", part(peer, "Mercenary")["Id"].toInt() ? 1 : 0},
                              {"MemberList", members}}));
    peer.push(13004, hall);
}

/// Up to four players without a guild apply.
void listApplicants(Peer& peer, const Request&)
{
    constexpr int kApplicants = 4;
    Value list = Value::list(), asked = part(peer, "Guild")["Answered"];
    for (const Value& other : people(peer)) {
        bool isFree = asked.indexOf(other["UserId"]) < 0;
        for (const Value& guild : guilds(peer)) isFree &= find(guild["Members"], "UserId", other["UserId"]).isAbsent();
        if (isFree && list.size() < kApplicants) {
            list.push(card(peer, other["UserId"].toInt()));
            list.back().set("Id", other["UserId"]);
        }
    }
    peer.push(13005, list);
}

void answerApplicant(Peer& peer, const Request& request)
{
    Value guild = ownGuild(peer), state = part(peer, "Guild");
    if (!mayRun(peer)) return say(peer, "您没有管理权限");
    if (!state["Answered"].isList()) state.set("Answered", Value::list());
    state["Answered"].push(request.number(0));
    if (!request.number(1) || find(guild["Members"], "UserId", request.number(0)).isRecord()) return;
    if (guild["Members"].size() >= guild["MaxNum"].toInt()) return say(peer, "公会人数已满");
    Value member = Value::record({{"UserId", request.number(0)}, {"Post", Member}, {"GuildNum", 0}});
    guild["Members"].push(member);
    tellMember(peer, member);
}

void changePost(Peer& peer, const Request& request)
{
    enum { Promote = 1, Demote, HandOver, Expel };
    Value guild = ownGuild(peer), own = ownMember(peer), member = find(guild["Members"], "UserId", request.number(0));
    int rank = own["Post"].toInt(), change = request.number(1);
    if (member.isAbsent() || member == own || rank <= member["Post"].toInt() || (change == HandOver && rank != Leader))
        return say(peer, "您没有管理权限");
    if (change == Promote) member.set("Post", Elder);
    if (change == Demote) member.set("Post", Member);
    if (change == HandOver) {
        member.set("Post", Leader);
        own.set("Post", Member);
        tellMember(peer, own);
    }
    if (change == Expel) guild["Members"].removeAt(guild["Members"].indexOf(member));
    tellMember(peer, member);
}

void write(Peer& peer, const Value& news)
{
    if (!mayRun(peer)) return say(peer, "您没有管理权限");
    ownGuild(peer).merge(news);
}
void writeNotice(Peer& peer, const Request& request) { write(peer, Value::record({{"Info", request.field(0)}})); }
void writeIcon(Peer& peer, const Request& request) { write(peer, Value::record({{"IconId", request.number(0)}})); }
void writeTerms(Peer& peer, const Request& request)
{
    write(peer, Value::record({{"GuildType", std::clamp(request.number(0), 1, 3)}, {"LimitLv", request.number(1)}}));
}

const Answers guild{{13000, found},           {13001, list},           {13003, join},
                    {13004, showHall},        {13005, listApplicants}, {13006, checkName},
                    {13007, answerApplicant}, {13008, writeNotice},    {13009, writeTerms},
                    {13010, changePost},      {13011, leave},          {13012, writeIcon}};

} // namespace
