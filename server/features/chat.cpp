// Talk: what the player says comes back as a line for everybody.
#include "server/State.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

enum Channel { World, Guild, Private };

std::string line(const Value& speaker, const std::string& text, int channel)
{
    Date now = Clock::dateOf(Clock::unixSeconds());
    return fmt::format("{}&{}-{:02} {}:{:02}&{}&{}&{}&{}&{}", speaker["UserId"].toText(), now.month, now.day, now.hour,
                       now.minute, text, speaker["UserName"].toText(), speaker["UserLv"].toText(),
                       speaker["VipLv"].toText(), channel);
}

void history(Peer& peer, const Request& request)
{
    Value lines = Value::list();
    if (request.number(0) == World)
        for (const Value& said : peer.data("chat")) lines.push(line(said, said["Info"].toText(), World));
    peer.push(11700, lines);
}

void say(Peer& peer, const Request& request)
{
    int channel = request.number(1);
    if (channel == Private)
        peer.push(11703, 1);
    else
        peer.push(11701, line(peer.player, request.field(0), channel));
}

const Answers chat{{11700, history}, {11701, say}};

} // namespace
