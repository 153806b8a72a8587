// Guilds: founding, joining, the hall and its posts.
#include "server/Features.h"

#include "platform/time/Clock.h"

namespace
{

// Stored and sent as GuildType. writeTerms() clamps to 1 to 3, so another type needs a change
// there too.
enum JoinType { Free = 1, Asked = 2, Closed = 3 };
// The waits are seconds since leaving a guild: an hour before joining any, 48 hours before
// returning to the former one.
constexpr int kPrice = 300, kWait = 3600, kWaitToReturn = 48 * 3600;

Value record(const Value& guild)
{
    Value record = guild.copy();
    record.remove("Members");
    // IsDoing is stored as the time of a decision, but the client gets just true or false. Working
    // on a copy keeps this and the removal of Members away from the stored guild.
    record.merge(Value::record({{"NowNum", guild["Members"].size()}, {"IsDoing", guild["IsDoing"].toBool()}}));
    return record;
}

Value memberRecord(GameServer& server, const Value& member)
{
    Value record = card(server, member["UserId"].toInt());
    // Merged after the card, so the member's own fields win. The player's own points are then
    // taken from his player record instead.
    record.merge(member);
    if (member["UserId"] == server.player["UserId"]) record.set("GuildNum", server.player["guildPoints"].toInt());
    return record;
}

Value ownMember(GameServer& server) { return find(ownGuild(server)["Members"], "UserId", server.player["UserId"]); }

void tellMember(GameServer& server, const Value& member)
{
    server.push(13013, Value::list({memberRecord(server, member)}));
}

void list(GameServer& server, const Request&)
{
    Value list = Value::list();
    for (const Value& guild : guilds(server)) list.push(record(guild));
    server.push(13001, list);
}

void checkName(GameServer& server, const Request& request)
{
    server.push(13006, find(guilds(server), "Name", request.field(0)).isRecord() ? -1 : 0);
}

void found(GameServer& server, const Request& request)
{
    enum { Founded = 0, Refused = -1 };
    std::string name = request.field(0);
    auto refuse = [&](const char* why) {
        showMessage(server, why);
        server.push(13000, Refused);
    };
    if (ownGuild(server).isRecord()) return refuse("您已经有公会了");
    if (name.empty() || find(guilds(server), "Name", name).isRecord()) return refuse("公会名称已存在");
    // Paying is the last test, so a refused founding costs nothing.
    if (!spend(server, "Money", kPrice)) return refuse("晶石不足，无法创建公会");
    // With 4 guilds in the list the new id is 104. Members starts empty; joinGuild() below gets
    // the founder's post as leader.
    Value guild = Value::record({{"Id", guilds(server).size() + 100},
                                 {"Name", name},
                                 {"IconId", std::max(1, request.number(1))},
                                 {"Lv", 1},
                                 {"MaxNum", 15},
                                 {"Info", "新会开张，茶水自备。"},
                                 {"GuildType", Asked},
                                 {"LimitLv", 1},
                                 {"Members", Value::list()}});
    guilds(server).push(guild);
    server.push(13000, Founded);
    joinGuild(server, guild, GuildPost::Leader);
}

constexpr int kDecides = 8; ///< seconds in which a guild decides about an application

void join(GameServer& server, const Request& request)
{
    enum { Done = 0, Gone = -1, Full = -2, TooEarly = -3, Applied = -4, TooLow = -5, TooEarlyBack = -6, HasGuild = -7 };
    Value guild = find(guilds(server), "Id", request.number(0));
    int type = guild["GuildType"].toInt();
    auto answer = [&](int status) { server.push(13003, status); };
    if (ownGuild(server).isRecord()) return answer(HasGuild);
    if (guild.isAbsent() || type == Closed) return answer(Gone);
    if (guild["Members"].size() >= guild["MaxNum"].toInt()) return answer(Full);
    Value last = featureState(server, "Guild");
    // Half an hour after leaving, both waits are still running; after two hours just the longer
    // one is, and it matters for the former guild alone.
    auto isTooEarly = [&](int wait) { return secondsUntil(last["Left"].toReal() + wait, wait) > 0; };
    if (isTooEarly(kWait)) return answer(TooEarly);
    if (isTooEarly(kWaitToReturn) && guild["Id"] == last["Former"]) return answer(TooEarlyBack);
    if (guild["IsDoing"].toBool()) return answer(Applied);
    if (server.player["UserLv"].toInt() < guild["LimitLv"].toInt()) return answer(TooLow);
    // For a guild that asks, Done means that the application was received; the joining itself
    // follows in acceptApplications().
    answer(Done);
    if (type == Asked) {
        // Also marks the application as pending: until the time is removed again, another request
        // to this guild is answered with Applied.
        guild.set("IsDoing", Clock::unixSeconds() + kDecides);
        later(server, kDecides, [&server] { acceptApplications(server); });
    } else {
        joinGuild(server, guild);
    }
}

void leave(GameServer& server, const Request&)
{
    // A leader with other members has to hand over first; one who is alone may leave.
    if (ownMember(server)["Post"].toInt() == GuildPost::Leader && ownGuild(server)["Members"].size() > 1)
        return showMessage(server, "请先移交会长职位");
    // Has to come before leaveGuild(), after which the former guild can't be looked up as the
    // player's own. join() checks its waits against both values.
    if (Value left = ownGuild(server); left.isRecord())
        featureState(server, "Guild").merge(Value::record({{"Left", Clock::unixSeconds()}, {"Former", left["Id"]}}));
    leaveGuild(server);
}

// The guild hall ----------------------------------------------------------------------------------

bool mayRun(GameServer& server) { return ownMember(server)["Post"].toInt() >= GuildPost::Elder; }

void showHall(GameServer& server, const Request&)
{
    Value guild = ownGuild(server), members = Value::list();
    if (guild.isAbsent()) {
        change(server, {{"UserGuildId", 0}});
        return server.push(13004, Value::record());
    }
    for (const Value& member : guild["Members"]) members.push(memberRecord(server, member));
    Value hall = record(guild);
    // record() dropped the stored Members, so the list goes out as MemberList, with each member's
    // card merged in.
    hall.merge(Value::record({{"NowPost", ownMember(server)["Post"]},
                              {"HireNum", featureState(server, "Mercenary")["Id"].toInt() ? 1 : 0},
                              {"MemberList", members}}));
    server.push(13004, hall);
}

/// Up to four players without a guild apply, each once a day, if the guild's terms allow it.
void listApplicants(GameServer& server, const Request&)
{
    constexpr int kApplicants = 4;
    Value list = Value::list(), answered = today(server)["Applicants"], terms = ownGuild(server);
    for (const Value& other : people(server)) {
        bool isFree = terms["GuildType"].toInt() != Closed && other["Lv"].toInt() >= terms["LimitLv"].toInt() &&
                      answered.indexOf(other["UserId"]) < 0;
        // One guild with this player among its members is enough to rule him out; &= also keeps a
        // false from the tests above.
        for (const Value& guild : guilds(server))
            isFree &= find(guild["Members"], "UserId", other["UserId"]).isAbsent();
        if (isFree && list.size() < kApplicants) {
            list.push(card(server, other["UserId"].toInt()));
            list.back().set("Id", other["UserId"]);
        }
    }
    server.push(13005, list);
}

void answerApplicant(GameServer& server, const Request& request)
{
    Value guild = ownGuild(server), day = today(server);
    if (!mayRun(server)) return showMessage(server, "您没有管理权限");
    if (!day["Applicants"].isList()) day.set("Applicants", Value::list());
    // Noted for refusals and acceptances alike, and before the check for room, so the player isn't
    // listed again today.
    day["Applicants"].push(request.number(0));
    // 0 as the second number refuses. Accepting someone who is already a member ends here too, so
    // he gets no second record.
    if (!request.number(1) || find(guild["Members"], "UserId", request.number(0)).isRecord()) return;
    if (guild["Members"].size() >= guild["MaxNum"].toInt()) return showMessage(server, "公会人数已满");
    Value member = Value::record({{"UserId", request.number(0)}, {"Post", GuildPost::Member}, {"GuildNum", 0}});
    guild["Members"].push(member);
    tellMember(server, member);
}

void changePost(GameServer& server, const Request& request)
{
    enum { Promote = 1, Demote, HandOver, Expel };
    Value guild = ownGuild(server), own = ownMember(server),
          member = find(guild["Members"], "UserId", request.number(0));
    int rank = own["Post"].toInt(), change = request.number(1);
    // Ranks are compared strictly: an elder can act on members but not on another elder, and
    // nobody can act on himself. Handing over is for the leader alone.
    if (member.isAbsent() || member == own || rank <= member["Post"].toInt() ||
        (change == HandOver && rank != GuildPost::Leader))
        return showMessage(server, "您没有管理权限");
    if (change == Promote) member.set("Post", GuildPost::Elder);
    if (change == Demote) member.set("Post", GuildPost::Member);
    // Both posts change together, so the guild is left with neither two leaders nor none; both
    // records are sent.
    if (change == HandOver) {
        member.set("Post", GuildPost::Leader);
        own.set("Post", GuildPost::Member);
        tellMember(server, own);
    }
    if (change == Expel) guild["Members"].removeAt(guild["Members"].indexOf(member));
    tellMember(server, member);
}

void write(GameServer& server, const Value& news)
{
    // The one check of rights for notice, icon and terms, whose handlers do nothing but call this.
    if (!mayRun(server)) return showMessage(server, "您没有管理权限");
    ownGuild(server).merge(news);
}
void writeNotice(GameServer& server, const Request& request)
{
    write(server, Value::record({{"Info", request.field(0)}}));
}
void writeIcon(GameServer& server, const Request& request)
{
    write(server, Value::record({{"IconId", request.number(0)}}));
}
void writeTerms(GameServer& server, const Request& request)
{
    // Keeps the type within JoinType: 0 becomes Free and 9 becomes Closed.
    write(server, Value::record({{"GuildType", std::clamp(request.number(0), 1, 3)}, {"LimitLv", request.number(1)}}));
}

const Answers guild{{13000, found},           {13001, list},           {13003, join},
                    {13004, showHall},        {13005, listApplicants}, {13006, checkName},
                    {13007, answerApplicant}, {13008, writeNotice},    {13009, writeTerms},
                    {13010, changePost},      {13011, leave},          {13012, writeIcon}};

} // namespace

/// "IsDoing" is the time of the decision. The player may have left the game since he applied.
void acceptApplications(GameServer& server)
{
    // The timer may fire slightly early: an application with 0.05 seconds left still counts as due
    // instead of being passed over.
    constexpr double kRounding = 0.1;
    const Value all = server.player["Guilds"];
    for (const Value& guild : all) {
        if (!guild.has("IsDoing") || secondsUntil(guild["IsDoing"].toReal(), kDecides) > kRounding) continue;
        // Removed whether or not he joins. If two applications are due, the first guild found
        // takes the player and the second application simply lapses.
        guild.remove("IsDoing");
        if (ownGuild(server).isRecord()) continue;
        joinGuild(server, guild);
        showMessage(server, guild["Name"].text() + "已同意您的申请");
    }
}
