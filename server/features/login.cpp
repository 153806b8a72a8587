// Signing in.
#include "server/State.h"

namespace
{

constexpr const char* kVersion = "0.1.7";

enum LoginStatus { Welcome = 0, WrongAccount = -2, WrongVersion = -6 };

void login(Peer& peer, const Request& request)
{
    int status = request.fields.size() != 5 || request.fields[1].empty() ? WrongAccount
                 : request.fields[4] != kVersion                         ? WrongVersion
                                                                         : Welcome;
    peer.push(request.code, status);
    if (status != Welcome) return;
    peer.play(request.fields[request.code == 10050]);
    passTime(peer);
    peer.push(10001, userInfo(peer));
}

const Answers answers{{10000, login}, {10050, login}};

} // namespace
