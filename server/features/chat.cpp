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

/// The lines that a channel has at first.
Value begunTalk(Peer& peer, int channel)
{
    Value lines = Value::list(), all = people(peer), guild = ownGuild(peer);
    int minutesAgo = 5 * (peer.data("notices").size() + peer.data("chatter").size()), i = 0;
    if (channel == Guild)
        return Value::list({line(card(peer, guild["Members"][0]["UserId"].toInt()), guild["Info"].text(), Guild)});
    for (const Value& notice : peer.data("notices"))
        lines.push(line(Value::record({{"UserId", 0}}), notice.text(), World, minutesAgo -= 5));
    for (const Value& topic : peer.data("chatter"))
        lines.push(line(all[++i * 7], topic.text(), World, minutesAgo -= 5));
    return lines;
}

/// The lines of the world channel or of the player's guild, the oldest first.
Value talk(Peer& peer, int channel)
{
    std::string place = channel == Guild ? ownGuild(peer)["Id"].toText() : "world";
    if (part(peer, "Talk")[place].isAbsent()) part(peer, "Talk").set(place, begunTalk(peer, channel));
    return part(peer, "Talk")[place];
}

void tell(Peer& peer, const std::string& said, int channel)
{
    constexpr int kKept = 30;
    Value lines = talk(peer, channel);
    lines.push(said);
    if (lines.size() > kKept) lines.removeAt(0);
    peer.push(11701, said);
}

/// Adds a line by another player every 20 to 40 seconds while the window is open.
void chatter(Peer& peer)
{
    later(peer, 20 + pick(20), [&peer] {
        if (!peer.memory["isChatting"].toBool()) return;
        Value topics = peer.data("chatter"), all = people(peer);
        tell(peer, line(all[pick(all.size())], topics[pick(topics.size())].text(), World), World);
        chatter(peer);
    });
}

void history(Peer& peer, const Request& request)
{
    int channel = request.number(0);
    bool isHeard = channel == World || ownGuild(peer).isRecord();
    peer.push(11700, isHeard ? talk(peer, channel) : Value::list());
    if (!peer.memory["isChatting"].toBool()) chatter(peer);
    peer.memory.set("isChatting", true);
}

void leave(Peer& peer, const Request&) { peer.memory.set("isChatting", false); }

/// A private message. Players who are online answer after a few seconds.
void whisper(Peer& peer, const Request& request)
{
    enum { NotThere = 0, Delivered = 1 };
    Value other = request.number(2) ? person(peer, request.number(2)) : find(people(peer), "Name", request.field(3));
    if (!other["Online"].toBool()) return peer.push(11703, NotThere);
    peer.push(11703, Delivered);
    later(peer, 2 + pick(4), [&peer, other] {
        Value answers = peer.data("answers");
        peer.push(20014, line(other, answers[pick(answers.size())].text(), Private));
    });
}

void speak(Peer& peer, const Request& request)
{
    int channel = request.number(1);
    if (channel == Private) return whisper(peer, request);
    if (channel == Guild && ownGuild(peer).isAbsent()) return say(peer, "您还没有加入公会");
    tell(peer, line(card(peer, peer.player["UserId"].toInt()), request.field(0), channel), channel);
}

// The team's name ---------------------------------------------------------------------------------

bool isTaken(Peer& peer, const std::string& name)
{
    return name != peer.player["UserName"].text() && find(people(peer), "Name", name).isRecord();
}

void proposeName(Peer& peer, const Request&)
{
    Value fronts = peer.data("names")["fronts"], endings = peer.data("names")["endings"];
    peer.push(11400, fronts[pick(fronts.size())].text() + endings[pick(endings.size())].text());
}

/// Sends the new name before the answer, since the answer closes the window.
void nameTeam(Peer& peer, const Request& request)
{
    std::string name = request.field(0);
    if (name.empty() || isTaken(peer, name)) {
        say(peer, "该名字已被使用，请换一个");
        return peer.push(20008, 0);
    }
    captain(peer).set("Name", name);
    peer.player.set("IsUpdateName", false);
    change(peer, {{"UserName", name}});
    refresh(peer);
    peer.push(11401, 0);
}

/// Writes the player's feedback to the server's log.
void hearFeedback(Peer& peer, const Request& request)
{
    logLine(fmt::format("{} writes: {}", peer.player["UserName"].text(), request.field(0)));
}

const Answers chat{{11400, proposeName}, {11401, nameTeam}, {11700, history},
                   {11701, speak},       {11702, leave},    {20094, hearFeedback}};

} // namespace
