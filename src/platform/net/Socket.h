#pragma once

#include "platform/event/Event.h"
#include "platform/net/ByteStream.h"

#include <memory>

/// A TCP connection. Events: "connect", "close" (by the peer), "ioError" (data: text), "socketData".
/// Received bytes stay in input() until somebody reads them. Events come at the start of a frame.
class Socket : public Dispatcher
{
public:
    Socket();
    ~Socket() override;

    void connect(const std::string& host, int port); ///< "ioError" if there is no connection after 15 s
    bool connected() const;
    bool connecting() const;
    void close(); ///< no "close" event follows

    /// Sends bytes without waiting; throws std::runtime_error if the connection is closed or broken.
    void write(std::string_view bytes);
    /// Received bytes that have not been read yet.
    ByteStream& input();

    /// True if no data is on its way between sockets of this process. Tests with both ends wait for this before time
    /// passes.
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
    bool listen(int port); ///< port 0 = any free one; false if the port is in use
    int port() const;
    void close();

private:
    void onDispose() override;
    struct Acceptor;
    std::shared_ptr<Acceptor> _acceptor;
};
