#pragma once

#include "platform/base/Value.h"

#include <functional>
#include <optional>
#include <vector>

struct Request;

/// A message on its way to the client.
struct Message {
    int code;
    Value body;
    std::function<void()> arrived;
};

/// What the local server may do as other servers do, since clients must not rely on its own ways: the order and number
/// of messages and rows, ids, and how values are written. A new server has no such habits.
class Habits
{
public:
    Habits() = default;
    /// Habits by name: "late lean". A number stands for some of them, but never for "apart", "strict" and "mute", since
    /// most tests expect what they ask for, at once, and also after a reconnect: "7", "7 apart". "" = none.
    explicit Habits(const std::string& choice);

    /// A copy of a message's body, as this server writes it; `asked` is the code of the request that is being handled.
    Value written(int code, const Value& body, int asked) const;
    /// Changes the order and number of the messages that are sent because of a request with this code.
    void arrange(std::vector<Message>& messages, int asked) const;
    /// Turns the ids in a request back into the server's own.
    void understand(Request& request) const;
    /// How long it waits before it sends a message, in ms; before the first one of an answer it may take longer. `code`
    /// is that of the request, or of a push.
    double pause(int code, bool isFirst) const;
    /// The messages with which it refuses a request, or none at all; absent if it doesn't refuse it. `hasText`: the
    /// client has texts for refusals of this code.
    std::optional<std::vector<Message>> refusal(int code, bool hasText) const;
    /// A code that stands for all messages which keep their order among themselves, however long each of them takes.
    static int subject(int code);
    /// Whether it tells nothing again after a reconnect or a sleep.
    bool isMute() const;
    std::string names() const;

private:
    bool has(int habit) const { return _chosen >> habit & 1; }
    Value copied(const Value& value, bool isWhole) const; ///< whole: what is missing counts as zero

    unsigned _chosen = 0; ///< one bit for each
};
