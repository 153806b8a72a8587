#pragma once

#include "platform/net/Http.h"

/// Asks the list service for an account's servers until it answers.
/// Events: "complete" (data: the reply, absent when the service refuses the account), "ioError" at each try without an
/// answer.
class ServerListRequest : public Dispatcher
{
public:
    /// What identifies the account: of a channel its id, the player's id there and a token; else a name and a password.
    ServerListRequest(const std::string& sdk, const std::string& uid, const std::string& sess, int isreg,
                      const std::string& password = {});

private:
    void ask();
    void answered();
    void failed();

    std::string _url;
    Ref<HttpRequest> _request;
    double _pause = 1000;
};

/// The server to begin with: the one of the last login, else the last new one, else the last; absent in an empty list.
Value defaultServer(const Value& serverList, int lastServerId);
