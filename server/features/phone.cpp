// The account service: sends codes to phones and binds accounts to them.
#include "server/State.h"

#include <fmt/format.h>

namespace
{

std::string header(const HttpServer::Request& request, const char* name)
{
    auto found = request.headers.find(name);
    return found == request.headers.end() ? "" : percentDecode(found->second);
}

/// There is no real phone: the text message is shown in the game.
HttpServer::Response sendCode(GameServer& server, const HttpServer::Request& request)
{
    std::string code = fmt::format("{:06}", pick(1000000));
    server.memory.set("PhoneCode", Value::record({{"Phone", header(request, "phone")}, {"Code", code}}));
    showMessage(server, "【短信】您的验证码是" + code);
    return {};
}

HttpServer::Response bind(GameServer& server, const HttpServer::Request& request)
{
    Value sent = server.memory["PhoneCode"];
    bool isRight = sent.isRecord() && sent["Phone"].toText() == header(request, "phone") &&
                   sent["Code"].toText() == header(request, "code");
    bool isOwn =
        header(request, "kind") != "changeBind" || server.player["Phone"].toText() == header(request, "old-phone");
    if (!isRight || !isOwn) return {.status = 403};
    server.memory.remove("PhoneCode");
    server.player.set("Phone", header(request, "phone"));
    change(server, {{"IsBindRole", true}});
    showMessage(server, "手机绑定成功"); // the window shows nothing by itself
    return {};
}

const Pages account{{"/account/code", sendCode}, {"/account/bind", bind}};

/// The user info has no field for this, so it is sent afterwards.
const UserInfoPart isBound{[](GameServer& server, const Value&) {
    if (server.player["IsBindRole"].toBool()) later(server, 0, [&server] { change(server, {{"IsBindRole", true}}); });
}};

} // namespace
