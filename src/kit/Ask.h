#pragma once

#include "kit/BaseUI.h"

using Answer = std::function<void(const Value& body)>;
using Lost = std::function<void()>;

/// The code of a request, which its answer has too, and the codes of its effects: pushes that show that the server has
/// carried it out, such as the changed item.
struct Code {
    template <class... Codes> Code(int asked, Codes... effects) : asked(asked), effects{effects...} {}
    int asked;
    std::vector<int> effects;
};

// How to send requests. The answer is passed to `then`, whatever else was requested in the meantime. Let `then` capture
// what the request was about (tab, row, hero), and check the answer with refused(). `lost` is called instead when no
// answer will come: after 15 s, for a pressed button 3 s after any text, or because the line broke. Neither is called
// once the window has closed or is hidden. Pushes, and answers to requests without a `then`, go to dataReceive().
//
// An effect ends its request, too, because the server may send it before the answer or instead of it. It is passed to
// dataReceive() like every push; if the answer comes later, `then` still gets it. So `then` only says what was refused
// or achieved, and dataReceive() shows what has changed. Name no effect if the same request would mean something else
// the next time: the first one may ask for a price, and the second pay it.

/// For reading data, and for settings that may be sent twice: the request is repeated after a reconnect.
void ask(BaseUI* window, Code code, std::vector<Value> fields, Answer then, Lost lost = {});

/// For paying, taking and starting: the request is never sent twice. Until it has ended, another one with the same
/// fields is ignored, and false is returned. Meanwhile the pressed button, if given, is dimmed; afterwards it ignores
/// the rest of a double tap. If the answer was lost, no button of the window pays again before the window shows what
/// has become of it.
bool askOnce(BaseUI* window, Node* pressed, Code code, std::vector<Value> fields, Answer then = {}, Lost lost = {});
/// The same for what players do several times in a row, such as strengthening: once it is answered, the next tap
/// counts, however soon it comes.
bool askPerTap(BaseUI* window, Node* pressed, Code code, std::vector<Value> fields, Answer then = {}, Lost lost = {});

/// For what the player says to others. The server may keep it to itself, so nobody waits for an answer, and `lost` is
/// only called if the connection breaks. It is never sent twice.
void say(BaseUI* window, Code code, std::vector<Value> fields, Lost lost);

/// For reading what a part of the window shows: a box, or the whole window. The request is repeated whenever the view
/// may be outdated, for example because the answer to a payment was lost; a hidden part waits until it is shown. `then`
/// therefore has to redraw the part without resetting what the player has chosen there. Each part has one request: a
/// different one replaces it.
void askView(BaseUI* window, Container* part, Code code, std::vector<Value> fields, Answer then);
inline void askView(BaseUI* window, Code code, std::vector<Value> fields, Answer then)
{
    askView(window, window, code, std::move(fields), std::move(then));
}

/// Whether a press comes too soon, because a visible part of the window still waits for the first answer to its
/// request. Until then, but for 5 s at most, no button pays: the player can't know yet what it is about, and may have
/// it already. In a lesson such a press doesn't count.
bool isTooSoon(const BaseUI* window);
inline unsigned pressesTooSoon = 0; ///< how many there were

/// Reads all views again, because what they show may be outdated, for example after midnight.
void readViewsAgain();

/// Whether the window still waits for the answer to one of these requests. Until then it ignores presses that depend on
/// the answer: on a price that it brings, or on what it starts. Without a window: whether tell() would still repeat
/// one.
bool awaitsAnswer(const BaseUI* window, std::initializer_list<int> codes);

/// For messages without an answer that may arrive twice: a setting, a result, a gift that can be taken once. The
/// message is repeated if the connection broke before the server can have received it, even if the window has closed.
void tell(Code code, std::vector<Value> fields);
/// The same for what the window shows at once as done: a mail was taken, a member expelled. If an answer to one of its
/// views is still to come, it may not know that yet, so it is ignored, and the view is read again.
void tell(BaseUI* window, Code code, std::vector<Value> fields);

/// Ignores the answers that are still to come, because the view that they were for has gone.
void dropAnswers(BaseUI* window, int code);

/// Calls `act` after each reconnect, once the server has restored the player's session, until the owner is disposed.
/// Requests and pushes may have been lost, so whoever still waits for one sends the request again. Not called after an
/// ordinary login.
void onReconnect(Object* owner, std::function<void()> act);

/// Which status values mean a refusal.
enum class Refuses { Below0, AllBut0 };

/// Whether an answer is a refusal; if so, shows its text: the row "code_status" of the table `language`. Call it before
/// using the answer as a price, id or count. Lists and records are never refusals.
bool refused(int code, const Value& status, Refuses which = Refuses::Below0);
/// The same for texts whose key begins with a word, such as "GetPH1"; here every status but 0 is a refusal.
bool refused(const std::string& word, const Value& status);

/// Called by the connection and by the frame loop.
namespace pendingRequests
{
bool take(int code, const Value& body); ///< passes an answer on; false if no request with a `then` waits for it
void skip(int code);                    ///< an answer can't be decoded: its request counts as lost
void onNewConnection();                 ///< requests sent on the old connection won't get an answer any more
/// The server has restored the player's session: repeats the requests of the old connection, then sends what was kept
/// since, so that the result of a fight doesn't arrive before the last deaths.
void resend(const std::function<void()>& sendKept);
void forget(); ///< all windows have closed
/// Gives up requests that have waited too long, and reconnects if the server is silent. Returns whether the player
/// should see a spinner.
bool watch(bool mayReconnect = true);
} // namespace pendingRequests
