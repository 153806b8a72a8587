#pragma once

#include "platform/base/Value.h"

class Kestor;

namespace kestor
{

/// Handles the server's messages to the whole program: the answers to the login, and everything that wasn't asked for.
class Messages
{
public:
    explicit Messages(Kestor& main) : _main(main) {}

    void dataReceive(int code, const Value& body);
    void getItem(const Value& goods);
    void refreshDaily(const Value& tasks);
    void showRunLabel(const Value& body);
    /// Asks for the team's name. The window would cover a fight or the gold run, so it waits for their end.
    static void nameTeam();

private:
    void refreshData(const Value& values);
    void refreshPrivateChat(const Value& line);
    void getFatigue(int status);
    void refreshActivity(const Value& entries);
    void showBattleRePort(const Value& reward);
    void changeOutfit(int roleId);

    Kestor& _main;
};

} // namespace kestor
