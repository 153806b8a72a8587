#pragma once

#include "platform/net/Http.h"

/// Requests an account's servers from the list service, again and again until it answers.
/// Events: "complete" (data: the reply; absent if the service refuses the account), "ioError" after each failed try.
class ServerListRequest : public Dispatcher
{
public:
    /// For a channel's account: the channel's id, the player's id there and a token. Else only `uid`, the name, and a
    /// password.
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

/// The server to preselect: that of the last login, else the last new one, else the last one; absent if the list is
/// empty.
Value defaultServer(const Value& serverList, int lastServerId);
