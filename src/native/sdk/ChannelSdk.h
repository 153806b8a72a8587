#pragma once

#include "platform/event/Event.h"

/// The login service of the channel that the game was installed from: sign-in, logout, the way out of the game.
class ChannelSdk
{
public:
    /// With an application it follows that one's life and takes its back key.
    static void init(Dispatcher* app);
    static void login();
    static void logout();
    static void exit();
    static void setRoleData(const std::string& userId, const std::string& userName, const std::string& level,
                            const std::string& serverId, const std::string& serverName);

    // Who is signed in; empty without one
    inline static std::string mChannelId, mChannelUserId, mToken;
};
