// Signing in.
#include "Peer.h"

#include "platform/time/Clock.h"

#include <fmt/format.h>

namespace
{

constexpr const char* kVersion = "0.1.7";

enum LoginStatus { Welcome = 0, WrongAccount = -2, WrongVersion = -6 };

void login(Peer& peer, const Request& request)
{
    // The count is tested first, so fields 1 and 4 exist when they are read.
    int status = request.fields.size() != 5 || request.fields[1].empty() ? WrongAccount
                 : request.fields[4] != kVersion                         ? WrongVersion
                                                                         : Welcome;
    // Goes out under the request's own code, since 10000 and 10050 share this function.
    peer.push(request.code, status);
    if (status != Welcome) return;
    // Added before the conversion, so that 23:58:10 gives 00:03:10 of the next day.
    Date next = Clock::dateOf(Clock::unixSeconds() + 300);
    peer.player.set("StrPHTime", fmt::format("{}/{}/{} {:02}:{:02}:{:02}", next.year, next.month, next.day, next.hour,
                                             next.minute, next.second));
    peer.push(10001, peer.player);
}

const Answers answers{{10000, login}, {10050, login}};

} // namespace
