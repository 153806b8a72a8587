/*
 * Sends the requests for binding a phone as HTTP headers, with ask() doing the work for both
 * functions. The content of an answer isn't read: that there is one counts as right.
 */
#include "native/sdk/RuvoSdk.h"

#include "platform/io/Settings.h"
#include "platform/net/Http.h"

/// Sends phone numbers and codes in headers, because servers don't log those.
static void ask(const char* what, Headers headers, std::function<void(bool isRight)> judged = {})
{
    std::string address = Settings::get("accountService").toText();
    // Here `judged` is called before ask() returns, so callers must be ready for that.
    if (address.empty()) {
        if (judged) judged(false);
        return;
    }
    // Header values can't hold line breaks or arbitrary Unicode, which a role's name may contain.
    for (auto& [name, value] : headers) value = percentEncode(value);
    httpGet(
        nullptr, address + what,
        [judged](const std::optional<Bytes>& answer) {
            if (judged) judged(answer.has_value());
        },
        std::move(headers));
}

void RuvoSdk::getRoleBindValidateCode(Text phone, Text kind) { ask("code", {{"phone", phone}, {"kind", kind}}); }

void RuvoSdk::sendRoleBindData(Text kind, Text phone, Text serverId, Text roleName, Text oldPhone, Text roleLevel,
                               Text customText, Text code, std::function<void(bool isRight)> judged)
{
    ask("bind",
        {{"kind", kind},
         {"phone", phone},
         {"server", serverId},
         {"role", roleName},
         {"old-phone", oldPhone},
         {"level", roleLevel},
         {"custom", customText},
         {"code", code}},
        std::move(judged));
}
