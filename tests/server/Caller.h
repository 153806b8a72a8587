#pragma once

#include "Places.h"
#include "server/State.h"
#include "tests/core/Folder.h"

#include "platform/base/Numbers.h"
#include "platform/net/Amf.h"

#include <gtest/gtest.h>

struct Reply {
    int code;
    Value body;
};

/// Speaks to the game server over a real socket, byte for byte as the client does.
struct Caller : testing::Test {
    void SetUp() override
    {
        seedChance(1); // the same prizes each time
        ASSERT_TRUE(server->tables.isOpen());
        ASSERT_TRUE(server->listen());
        socket->connect("127.0.0.1", server->listEntry["ServerPort"].toInt());
        ASSERT_TRUE(runUntil([&] { return socket->connected() && server->connected(); }));
    }

    void send(int code, std::string body)
    {
        if (!body.empty()) std::swap(body.front(), body.back());
        ByteStream frame;
        frame.writeShort(code);
        frame.writeInt(int(body.size()));
        frame.writeBytes(body);
        socket->write(frame.bytes());
    }

    Reply next()
    {
        ByteStream& input = socket->input();
        if (!runUntil([&] { return input.available() >= 7; })) return {0, {}};
        size_t length = input.readInt();
        int code = input.readShort(), type = input.readByte();
        runUntil([&] { return input.available() >= length; });
        std::string body = input.readBytes(length);
        if (type == 4) return {code, ByteStream(body).readInt()};
        return {code, type == 5 ? Value(body) : decodeAmf(body).value_or(Value())};
    }

    /// The next message with this code; others before it are skipped.
    Value next(int code)
    {
        for (Reply r = next(); r.code; r = next())
            if (r.code == code) return r.body;
        ADD_FAILURE() << "no " << code;
        return {};
    }

    /// Sends a request and returns the first answer with the code `reply`.
    Value ask(int code, std::string body, int reply)
    {
        SCOPED_TRACE(code);
        send(code, std::move(body));
        return next(reply);
    }

    /// Signs in an account of the local platform. Returns the player's info.
    Value signIn(const std::string& account = "player")
    {
        return ask(10050, "local|" + account + "|1|,,,,|0.1.7", 10001);
    }

    Ref<GameServer> server = make<GameServer>(kPackage);
    Ref<Socket> socket = make<Socket>();
};
