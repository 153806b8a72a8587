/*
 * Acts as the login service inside the game: requests end in answer(), which dispatches the
 * matching event later through the Loop. The player comes from the settings, and a weak reference
 * to the exit question tells whether it is still open.
 */
#include "native/sdk/LocalChannel.h"

#include "data/Game.h"
#include "kestor/Kestor.h"
#include "native/NativeConfirm.h"
#include "platform/io/Settings.h"
#include "platform/time/Loop.h"

LocalChannel& LocalChannel::instance()
{
    static Ref<LocalChannel> channel = make<LocalChannel>();
    return *channel;
}

void LocalChannel::answer(const char* type, const Value& data)
{
    // The work is empty, as only the deferred callback matters. It copies `data` but just the
    // pointer `type`, so pass string literals.
    Loop::work(
        this, [] {}, [=, this] { dispatch(type, data); });
}

static std::string setting(const char* name, const char* usual)
{
    std::string value = Settings::get(name).toText();
    return value.empty() ? usual : value;
}

void LocalChannel::login(const std::string& type)
{
    if (Settings::get("channelRefuses").toBool()) return answer("loginFailed", "refused");
    answer("login", Value::record({{"channelId", setting("channelId", "local")},
                                   {"userId", setting("channelUserId", "player")},
                                   {"token", setting("channelToken", "token")}}));
}

void LocalChannel::exit()
{
    if (_question) { // the back key was pressed again
        _question->removeMe();
        return answer("exit", Refused);
    }
    // Without the main object no question can be created, so the caller gets an answer at once.
    if (!Common::gameMain) return answer("exit", NoDialog);
    NativeConfirm* question = Common::gameMain->createNativeConfirm("提示", "确定要退出游戏吗？");
    _question = question;
    listen(question, "complete", this, [this] { answer("exit", Confirmed); });
    listen(question, "cancel", this, [this] { answer("exit", Refused); });
}
