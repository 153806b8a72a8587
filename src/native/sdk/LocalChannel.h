#pragma once

#include "platform/event/Event.h"

class NativeConfirm;

/// A local login service with one player, who is defined by the settings "channelId", "channelUserId" and
/// "channelToken". With "channelRefuses" each login fails.
/// Events, always after the call has returned: "login" (data: the player), "loginFailed", "logout", "sound" (data:
/// "true" or "false"), "exit" (data: an Exit).
class LocalChannel : public Dispatcher
{
public:
    enum Exit { Confirmed, Refused, NoDialog };
    static LocalChannel& instance();

    void login(const std::string& type);
    void logout() { answer("logout"); }
    void switchSound(const std::string& on) { answer("sound", on); }
    void exit(); ///< asks the player
    void release() { removeListeners(); }

    std::string state; ///< the last known state of the application
    Value role;        ///< the player's hero and server, as sent by ChannelSdk::setRoleData()

private:
    void answer(const char* type, const Value& data = {});
    Weak<NativeConfirm> _question;
};
