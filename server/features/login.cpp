// Login and reconnect.
#include "server/Tasks.h"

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

/// Values whose changes the client celebrates or that change what its windows do.
Value standing(Peer& peer)
{
    return Value::record({{"UserGuildId", peer.player["UserGuildId"]}, {"VipLv", peer.player["VipLv"]}});
}

/// The next request shows that the client has received what was sent before.
const AfterAnswer heard{[](Peer& peer) {
    peer.memory.set("heard", peer.memory["told"]);
    peer.memory.set("told", standing(peer));
}};

/// After a reconnect: sends again whatever may have been lost.
void takeBack(Peer& peer, const Request&)
{
    peer.push(10099, 0);
    Value purses = Value::record();
    for (const char* purse : {"Money", "GameMoney", "ArenaDot", "NowPH", "NowSp"})
        purses.set(purse, peer.player[purse].toInt());
    Value now = standing(peer), heard = peer.memory["heard"];
    for (const std::string& name : now.keys())
        if (heard.isRecord() && !(heard[name] == now[name])) purses.set(name, now[name]);
    changeAll(peer, purses);
    tellHeroes(peer);
    peer.push(10604, taskList(peer));
    Value marks = taskMarks(peer);
    for (const Value& beaten : beatenHere(peer)) marks.push(beaten);
    peer.push(10602, marks);
    tellRisen(peer);
    OnReturn::run(peer);
}

const Answers answers{{10000, login}, {10050, login}, {10099, takeBack}};

} // namespace
