/*
 * Asks for the server list as soon as it is constructed and keeps asking until a usable reply or a
 * refusal arrives. ask() makes a new HttpRequest for each try; its events lead to answered() or
 * failed(), and failed() schedules the next ask().
 */
#include "native/login/ServerListRequest.h"

#include "platform/io/Json.h"
#include "platform/io/Settings.h"
#include "platform/time/Timer.h"

#include <fmt/format.h>

constexpr double kLongestPause = 10'000;

ServerListRequest::ServerListRequest(const std::string& sdk, const std::string& uid, const std::string& sess, int isreg,
                                     const std::string& password)
    : _url(fmt::format("{}ServerList_Zandri.aspx?sdk={}&uid={}&sess={}&isreg={}", Settings::get("serverList").toText(),
                       percentEncode(sdk), percentEncode(uid), percentEncode(sess), isreg))
{
    // Name and password before the host are sent in a header. Servers don't log that, unlike the query.
    if (size_t scheme = _url.find("://"); !password.empty() && scheme != _url.npos)
        _url.insert(scheme + 3, percentEncode(uid) + ":" + percentEncode(password) + "@");
    ask();
}

void ServerListRequest::ask()
{
    _request = make<HttpRequest>(_url);
    listen(_request.get(), "complete", this, &ServerListRequest::answered);
    listen(_request.get(), "ioError", this, &ServerListRequest::failed);
    _request->start();
}

void ServerListRequest::answered()
{
    if (_request->status() != 200) return failed();
    Bytes body = _request->take();
    // A refusal is final: "complete" goes out without data, and no further try is scheduled.
    if (body.starts_with("false")) return dispatch("complete");
    Value reply = parseJson(body);
    if (!reply["ServerList"].isList() || !reply["UserList"].isList()) return failed();
    dispatch("complete", reply);
}

void ServerListRequest::failed()
{
    after(this, Ms(_pause), [this] { ask(); });
    // The pauses grow from 1 to 2, 4 and 8 seconds and then stay at 10.
    _pause = std::min(_pause * 2, kLongestPause);
    dispatch("ioError");
}

Value defaultServer(const Value& serverList, int lastServerId)
{
    Value chosen = serverList.back();
    for (const Value& server : serverList) {
        // The last login's server wins at once, wherever it stands; among new servers a later one
        // replaces an earlier one.
        if (server["Id"].toInt() == lastServerId) return server;
        if (server["IsNew"].toInt() == 1) chosen = server;
    }
    return chosen;
}
