/*
 * Hands each server message to whoever waits for it. Receive first cleans the names in the body,
 * then offers it to the pending requests; only if none takes it does receiversOf look up the
 * window for its block of codes, or the main object for the global codes. Each receiver is
 * captured as a Ref, so that a window which closes while it handles the message outlives the loop.
 */
#include "wire/DataRequestPack.h"

#include "battle/Battle.h"
#include "city/City.h"
#include "data/Game.h"
#include "kestor/Jobs.h"
#include "kestor/Kestor.h"
#include "kit/Ask.h"
#include "parkour/Parkour.h"
#include "platform/base/Log.h"
#include "platform/text/Markup.h"

#include <fmt/format.h>

using Receiver = std::function<void(int, const Value&)>;

static bool isReady(const BaseUI& window) { return window.isReady(); }
static bool isReady(const Parkour&) { return true; }

template <class T> static void addShown(std::vector<Receiver>& receivers, T* receiver)
{
    if (receiver && receiver->visible() && isReady(*receiver))
        receivers.push_back([to = Ref<T>(receiver)](int code, const Value& body) { to->dataReceive(code, body); });
}

static std::vector<Receiver> receiversOf(int code)
{
    std::vector<Receiver> receivers;
    for (const WindowRow& row : windowRows()) {
        if (!row.codes.first || code < row.codes.first || code > row.codes.last) continue;
        // An unfinished city is passed over rather than matched, so the search goes on to later
        // rows and at last to the global codes.
        if (row.slot == &Common::cityWin && Common::cityWin && !Common::cityWin->_isinitComplete) continue;
        addShown(receivers, row.slot->window());
        if (row.slot == &Common::battleWin) addShown(receivers, Common::parkourScene.get());
        // The first matching row ends the search even if its window is hidden or not ready. Such a
        // message then reaches nobody, and the main object doesn't get it either.
        return receivers;
    }
    bool global = (code >= 10000 && code <= 10099) || (code >= 20000 && code <= 20100);
    if (Ref<Kestor> main = Common::gameMain.get(); main && global)
        receivers.push_back([main](int code, const Value& body) { main->dataReceive(code, body); });
    return receivers;
}

/// Removes line breaks from the names of players and guilds, so that they fit in everywhere.
static void keepNamesInLine(const Value& value)
{
    for (const Value& item : value) keepNamesInLine(item);
    for (const std::string& key : value.keys()) {
        const Value& member = value[key];
        if (!member.isText())
            keepNamesInLine(member);
        else if (key.ends_with("Name") || key == "Title")
            value.set(key, oneLine(member.text()));
    }
}

void DataRequestPack::Receive(int code, const Value& body)
{
    // Changes the body in place, so it has to come before both the pending requests and the
    // windows read it.
    keepNamesInLine(body);
    if (pendingRequests::take(code, body)) {
        if (Kestor* main = Common::gameMain.get()) main->jobs->pulse.requetStop();
        return;
    }
    auto receivers = receiversOf(code);
    if (receivers.empty()) logDebug(fmt::format("No Win & Function:{}", code));
    for (const Receiver& receiver : receivers) {
        receiver(code, body);
        if (Kestor* main = Common::gameMain.get()) main->jobs->pulse.requetStop();
    }
}
