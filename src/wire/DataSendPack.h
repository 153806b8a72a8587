#pragma once

#include "platform/io/Files.h"

/// Writes requests to the game server. Nobody hears of a failure: the answer always comes as a reply.
class DataSendPack
{
public:
    /// Fields may be numbers, booleans, texts or lists. What a player typed goes through typed() first.
    template <class... Fields> static void SendData(int code, const Fields&... fields)
    {
        SendList(code, Value::list({Value(fields)...}));
    }
    static void SendList(int code, const Value& fields);
    static void DoSendData(const Bytes& frame);

    /// "|" parts the fields and cannot be escaped: its wide twin takes its place.
    static std::string typed(std::string text) { return replaceAll(std::move(text), "|", "｜"); }
};
