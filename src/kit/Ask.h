#pragma once

#include "kit/BaseUI.h"

using Answer = std::function<void(const Value& body)>;

/// Sends a request. Its own answer comes to `then`, whatever else was asked meanwhile: one queue for each code, the
/// oldest request first. What the window was asked for (tab, row, hero) is what `then` captures. An answer to a window
/// that has closed, or hides, goes nowhere. Pushes and the answers to requests sent otherwise reach dataReceive(). Only
/// for codes that are answered under their own number: what has no answer, or another one, is sent by DataSendPack.
void ask(BaseUI* window, int code, std::vector<Value> fields, Answer then);

/// For a choice: only the answer to the last one counts, earlier ones of this window and code say nothing any more. It
/// is asked again when the line broke meanwhile, so it may only read.
void askLatest(BaseUI* window, int code, std::vector<Value> fields, Answer then);

/// For what pays, takes a reward or starts a fight: a second press is ignored until the answer, 5 s at most. The
/// pressed button, if given, is dimmed as long. False when it was ignored.
bool askOnce(BaseUI* window, Node* pressed, int code, std::vector<Value> fields, Answer then = {});

/// No answer that is still under way counts: the view it was asked for has gone.
void dropAnswers(BaseUI* window, int code);

/// Calls `act` each time that a line broke and the server has taken the player back, until the owner is disposed: what
/// was sent or said meanwhile may be lost, and whoever still waits for it asks again. Signing in is no return.
void whenLineIsBack(Object* owner, std::function<void()> act);

/// Hands a reply to whoever asked for it; false when nobody did. For the router.
bool takeAnswer(int code, const Value& body);
/// An answer that cannot be handed on was one all the same.
void skipAnswer(int code);
/// A new line stands: what was asked on the old one has no answer any more.
void lineBroke();
/// The server has taken the player back: what went down with the old line has no answer any more; what fills a view is
/// asked again.
void askAgain();
void forgetQuestions(); ///< the windows that asked have gone

/// Which statuses of a code refuse.
enum class Refuses { Below0, AllBut0 };

/// Whether a reply is a refusal; shows its text then, the row "code_status" of `language`. Asked before the reply is
/// read as price, id or success; lists and records never refuse.
bool refused(int code, const Value& status, Refuses which = Refuses::Below0);
/// The same for texts that a word names, such as "GetPH1": every status but 0 refuses.
bool refused(const std::string& word, const Value& status);
