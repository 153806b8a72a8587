#pragma once

#include "platform/event/Event.h"
#include "platform/net/ByteStream.h"

#include <memory>

/// A TCP connection. Events: "connect", "close" (by the peer), "ioError" (data: text), "socketData".
/// Bytes wait until somebody reads them; events come with the frames.
class Socket : public Dispatcher
{
public:
    Socket();
    ~Socket() override;

    void connect(const std::string& host, int port); ///< 15 s at most, then "ioError"
    bool connected() const;
    bool connecting() const;
    void close(); ///< no "close" event follows

    /// Goes out at once and in order; throws std::runtime_error on a broken connection.
    void write(std::string_view bytes);
    /// What has arrived and was not read yet.
    ByteStream& input();

    /// Nothing is under way between the sockets of this process: tests that hold both ends let time pass only then.
    static bool quiet();

private:
    friend class SocketServer;
    void onDispose() override;
    struct Connection;
    std::shared_ptr<Connection> _connection;
};

/// Listens on the loopback address. Event: "connect" (data: the Socket).
class SocketServer : public Dispatcher
{
public:
    SocketServer();
    ~SocketServer() override;
    bool listen(int port); ///< 0 takes a free one; false when it is taken
    int port() const;
    void close();

private:
    void onDispose() override;
    struct Acceptor;
    std::shared_ptr<Acceptor> _acceptor;
};
