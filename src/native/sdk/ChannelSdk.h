#pragma once

#include "platform/event/Event.h"

/// The login service of the channel that the game was installed from: login, logout and exit.
class ChannelSdk
{
public:
    /// If `app` is given, the service is told of its state and handles its back key.
    static void init(Dispatcher* app);
    static void login();
    static void logout();
    static void exit();
    static void setRoleData(const std::string& userId, const std::string& userName, const std::string& level,
                            const std::string& serverId, const std::string& serverName);

    // The signed-in player; empty if there is none
    inline static std::string mChannelId, mChannelUserId, mToken;
};
