#pragma once

#include <functional>
#include <string>

/// The publisher's account service. Its address is the setting `accountService`; without one there are no answers, and
/// no phone code is accepted.
class RuvoSdk
{
public:
    static constexpr const char *Bind = "bind", *ChangeBind = "changeBind", *GetRewards = "getRewards";
    using Text = const std::string&;

    static void init() {}
    static void login() {}
    static void collectGameData(Text dataType, Text serverId, Text serverName, Text roleId, Text roleName,
                                Text roleLevel, Text extra)
    {
    }
    static void logout() {}
    /// Sends a code to the phone.
    static void getRoleBindValidateCode(Text phone, Text kind);
    static void queryRoleBindValidateCode(Text roleName, Text serverId) {}
    /// Sends the code that the player has typed; `judged` is told whether it is right.
    static void sendRoleBindData(Text kind, Text phone, Text serverId, Text roleName, Text oldPhone, Text roleLevel,
                                 Text customText, Text code, std::function<void(bool isRight)> judged);

    inline static std::string _openId, _token, _username;
};
