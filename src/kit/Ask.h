#pragma once

#include "kit/BaseUI.h"

using Answer = std::function<void(const Value& body)>;
using Lost = std::function<void()>;

/// The number of a request, and of its answer: the same one, or one more besides.
struct Code {
    Code(int asked, int also = 0) : asked(asked), also(also) {}
    int asked, also;
};

// Who asks hears how it ended. The answer comes to `then`, whatever else was asked meanwhile: what the window was asked
// for (tab, row, hero) is what `then` captures; refused() tells whether it is a no. `lost` comes when there will be no
// answer: after 15 s, or because the line broke. Neither comes to a window that has closed, or hides. Pushes, and
// answers for which nobody gave a `then`, reach dataReceive().

/// Reads what fills a view, or sets what may be set twice. A line that broke meanwhile is no matter: it is asked again.
void ask(BaseUI* window, Code code, std::vector<Value> fields, Answer then, Lost lost = {});

/// Pays, takes or starts, and is never sent twice: the same press, with the same fields, is ignored until it has ended.
/// The pressed button, if given, is dimmed as long. False when it was ignored.
bool askOnce(BaseUI* window, Node* pressed, Code code, std::vector<Value> fields, Answer then = {}, Lost lost = {});

/// Reads what a part of the window shows, a box or the whole: now, and again after something that the window paid for
/// was lost, for as long as the part is seen, or when it is seen again. The same words are asked once more, so `then`
/// draws what the player looks at; what he has chosen there meanwhile stays chosen. A part shows one thing, the last
/// that it was asked for.
void askView(BaseUI* window, Container* part, Code code, std::vector<Value> fields, Answer then);
inline void askView(BaseUI* window, Code code, std::vector<Value> fields, Answer then)
{
    askView(window, window, code, std::move(fields), std::move(then));
}

/// Says what is no question and may be said twice: a setting, a result, a gift that can be taken once. It is said again
/// when the line broke before the server can have heard it, whatever has closed meanwhile.
void tell(Code code, std::vector<Value> fields);

/// No answer that is still under way counts: the view it was asked for has gone.
void dropAnswers(BaseUI* window, int code);

/// Calls `act` each time that a line broke and the server has taken the player back, until the owner is disposed: what
/// was sent or said meanwhile may be lost, and whoever still waits for it asks again. Signing in is no return.
void whenLineIsBack(Object* owner, std::function<void()> act);

/// Which statuses of a code refuse.
enum class Refuses { Below0, AllBut0 };

/// Whether a reply is a refusal; shows its text then, the row "code_status" of `language`. Asked before the reply is
/// read as price, id or success; lists and records never refuse.
bool refused(int code, const Value& status, Refuses which = Refuses::Below0);
/// The same for texts that a word names, such as "GetPH1": every status but 0 refuses.
bool refused(const std::string& word, const Value& status);

/// For the connection, which knows what arrives and when a line breaks, and for the frames.
namespace questions
{
bool take(int code, const Value& body); ///< hands a reply to whoever asked for it; false when nobody did
void skip(int code);                    ///< a reply that cannot be handed on was one all the same
void lineBroke();                       ///< a new line stands; what was asked on the old one has no answer any more
void askAgain();                        ///< the server has taken the player back
void forget();                          ///< the windows that asked have gone
/// Gives up what waits too long, and takes a new line when nothing at all was heard; whether somebody has waited
/// noticeably.
bool watch(bool mayRenewLine = true);
} // namespace questions
