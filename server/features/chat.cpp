// The chat, the name of the team, and feedback.
#include "server/State.h"

#include "platform/base/Log.h"
#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

enum Channel { World, Guild, Private };

std::string line(const Value& speaker, const std::string& text, int channel, int minutesAgo = 0)
{
    Date now = Clock::dateOf(Clock::unixSeconds() - minutesAgo * 60);
    return fmt::format("{}&{}-{:02} {}:{:02}&{}&{}&{}&{}&{}", speaker["UserId"].toText(), now.month, now.day, now.hour,
                       now.minute, text, speaker["Name"].toText(), speaker["Lv"].toText(), speaker["VipLv"].toText(),
                       channel);
}

/// The players who are online. Only they speak, since the player may answer them.
Value speakers(GameServer& server)
{
    Value online = Value::list();
    for (const Value& other : people(server))
        if (other["Online"].toBool()) online.push(other);
    return online;
}

/// The lines that a channel has at first.
Value begunTalk(GameServer& server, int channel)
{
    Value lines = Value::list(), all = speakers(server), guild = ownGuild(server);
    int minutesAgo = 5 * (server.data("notices").size() + server.data("chatter").size()), i = 0;
    if (channel == Guild)
        return Value::list({line(card(server, guild["Members"][0]["UserId"].toInt()), guild["Info"].text(), Guild)});
    for (const Value& notice : server.data("notices"))
        lines.push(line(Value::record({{"UserId", 0}}), notice.text(), World, minutesAgo -= 5));
    for (const Value& topic : server.data("chatter"))
        lines.push(line(all[++i * 5], topic.text(), World, minutesAgo -= 5)); // every 7th would have one of three names
    return lines;
}

/// The lines of the world channel or of the player's guild, the oldest first.
Value talk(GameServer& server, int channel)
{
    std::string place = channel == Guild ? ownGuild(server)["Id"].toText() : "world";
    if (featureState(server, "Talk")[place].isAbsent())
        featureState(server, "Talk").set(place, begunTalk(server, channel));
    return featureState(server, "Talk")[place];
}

void tell(GameServer& server, const std::string& said, int channel)
{
    constexpr int kKept = 30;
    Value lines = talk(server, channel);
    lines.push(said);
    if (lines.size() > kKept) lines.removeAt(0);
    server.push(11701, said);
}

/// Adds a line by another player every 20 to 40 seconds until the window closes. "visit" is a new record each time the
/// window opens, so a line that was due before it closed isn't added after it has opened again.
void chatter(GameServer& server)
{
    later(server, 20 + pick(20), [&server, visit = server.memory["visit"]] {
        if (!(server.memory["visit"] == visit)) return;
        Value topics = server.data("chatter"), all = speakers(server);
        tell(server, line(all[pick(all.size())], topics[pick(topics.size())].text(), World), World);
        chatter(server);
    });
}

void history(GameServer& server, const Request& request)
{
    int channel = request.number(0);
    bool isHeard = channel == World || ownGuild(server).isRecord();
    server.push(11700, isHeard ? talk(server, channel) : Value::list());
    if (server.memory.has("visit")) return;
    server.memory.set("visit", Value::record());
    chatter(server);
}

void leave(GameServer& server, const Request&) { server.memory.remove("visit"); }

/// A private message. Players who are online answer after a few seconds.
void whisper(GameServer& server, const Request& request)
{
    enum { NotThere = 0, Delivered = 1 };
    Value other =
        request.number(2) ? person(server, request.number(2)) : find(people(server), "Name", request.field(3));
    if (!other["Online"].toBool()) return server.push(11703, NotThere);
    server.push(11703, Delivered);
    later(server, 2 + pick(4), [&server, other] {
        Value answers = server.data("answers");
        server.push(20014, line(other, answers[pick(answers.size())].text(), Private));
    });
}

void speak(GameServer& server, const Request& request)
{
    int channel = request.number(1);
    if (channel == Private) return whisper(server, request);
    if (channel == Guild && ownGuild(server).isAbsent()) return showMessage(server, "您还没有加入公会");
    tell(server, line(card(server, server.player["UserId"].toInt()), request.field(0), channel), channel);
}

// The team's name ---------------------------------------------------------------------------------

bool isTaken(GameServer& server, const std::string& name)
{
    return name != server.player["UserName"].text() && find(people(server), "Name", name).isRecord();
}

void proposeName(GameServer& server, const Request&)
{
    Value fronts = server.data("names")["fronts"], endings = server.data("names")["endings"];
    server.push(11400, fronts[pick(fronts.size())].text() + endings[pick(endings.size())].text());
}

void nameTeam(GameServer& server, const Request& request)
{
    enum { Named = 0, Taken = -1 };
    std::string name = request.field(0);
    if (name.empty() || isTaken(server, name)) {
        server.push(11401, Taken);
        return server.push(20008, 0);
    }
    server.push(11401, Named);
    captain(server).set("Name", name);
    server.player.set("IsUpdateName", false);
    change(server, {{"UserName", name}});
    refresh(server);
}

/// Writes the player's feedback to the server's log.
void takeFeedback(GameServer& server, const Request& request)
{
    logLine(fmt::format("{} writes: {}", server.player["UserName"].text(), request.field(0)));
}

const Answers chat{{11400, proposeName}, {11401, nameTeam}, {11700, history},
                   {11701, speak},       {11702, leave},    {20094, takeFeedback}};

} // namespace
