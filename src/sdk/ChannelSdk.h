#pragma once

/// The login service of the channel that the game was installed from.
class ChannelSdk
{
public:
    /// Opens the channel's login; a success reaches NativeLogin::startLoadZandri().
    static void login();
};
