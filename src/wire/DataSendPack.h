#pragma once

#include "platform/io/Files.h"

/// Sends requests to the game server: the code (2 bytes), the length of the body (4 bytes), and the body, which is the
/// fields joined by "|", with the first and the last byte swapped.
/// Callers aren't told of failures; answers arrive in DataRequestPack.
class DataSendPack
{
public:
    /// Fields may be numbers, booleans, texts or lists. Text that a player has typed must go through typed() first.
    template <class... Fields> static void SendData(int code, const Fields&... fields)
    {
        SendList(code, Value::list({Value(fields)...}));
    }
    static void SendList(int code, const Value& fields);
    static void DoSendData(const Bytes& frame);
    static inline unsigned sent = 0; ///< number of requests so far

    /// "|" separates the fields and can't be escaped, so it is replaced by the full-width "｜".
    static std::string typed(std::string text) { return replaceAll(std::move(text), "|", "｜"); }
};
