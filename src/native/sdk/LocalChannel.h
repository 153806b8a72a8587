#pragma once

#include "platform/event/Event.h"

class NativeConfirm;

/// A login service for one player, who stands in the settings: "channelId", "channelUserId", "channelToken". With
/// "channelRefuses" nobody gets in.
/// Events, always later than the call: "login" (data: the player), "loginFailed", "logout", "sound" (data: "true" or
/// "false"), "exit" (data: an Exit).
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

    std::string state; ///< of the application, as it was last told
    Value role;        ///< who plays

private:
    void answer(const char* type, const Value& data = {});
    Weak<NativeConfirm> _question;
};
