// Login and reconnect.
#include "server/Features.h"

namespace
{

constexpr const char* kVersion = "0.1.7";

enum LoginStatus { Welcome = 0, WrongAccount = -2, WrongVersion = -6 };

/// Values whose changes the client announces to the player. After a reconnect they are sent again only if the client
/// hasn't received them.
Value standing(GameServer& server)
{
    return Value::record({{"UserGuildId", server.player["UserGuildId"]}, {"VipLv", server.player["VipLv"]}});
}

void login(GameServer& server, const Request& request)
{
    int status = request.fields.size() != 5 || request.fields[1].empty() ? WrongAccount
                 : request.fields[4] != kVersion                         ? WrongVersion
                                                                         : Welcome;
    server.push(request.code, status);
    if (status != Welcome) return;
    server.play(request.fields[request.code == 10050]);
    server.player.set("TimeRub", std::to_string(server.player["TimeRub"].toInt() + 1));
    server.memory.set("heard", standing(server));
    passTime(server);
    acceptApplications(server);
    server.push(10001, userInfo(server));
}

/// After a reconnect: sends again whatever may have been lost. Each login has a number of its own, "TimeRub", so a
/// device is refused if the player has signed in on another one since.
void takeBack(GameServer& server, const Request& request)
{
    enum { Back = 0, Elsewhere = -1 };
    bool isLast =
        server.player["UserId"] == Value(request.number(0)) && server.player["TimeRub"].toText() == request.field(4);
    server.push(10099, isLast ? Back : Elsewhere);
    if (!isLast || server.habits.isMute()) return;
    Value purses = Value::record();
    for (const char* purse : {"Money", "GameMoney", "ArenaDot", "NowPH", "NowSp", "NowVipExp", "MaxVipExp",
                              "OfflineTime_Exp", "OfflineTime_GameMoney"})
        purses.set(purse, server.player[purse].toInt());
    Value now = standing(server), heard = server.memory["heard"];
    for (const std::string& name : now.keys())
        if (heard.has(name) && !(heard[name] == now[name])) purses.set(name, now[name]);
    changeAll(server, purses);
    tellHeroes(server);
    sendTaskList(server);
    Value marks = taskMarks(server);
    for (const Value& beaten : beatenHere(server)) marks.push(beaten);
    server.push(10602, marks);
    resendRevived(server);
    OnReturn::run(server);
}

const Answers answers{{10000, login}, {10050, login}, {10099, takeBack}};

} // namespace
