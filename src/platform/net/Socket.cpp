/*
 * Carries TCP connections over one asio context that the loop polls, so the handlers run there and
 * never block. A Socket owns a Connection, but pending handlers share it, and it can outlive the
 * Socket to send remaining bytes. Its `owner` is null once the Socket has let go; handlers check
 * this before they touch it. Data flows from read() into `incoming`, and from write() through
 * `outgoing` and flush() to the system. SocketServer accepts connections and hands them out as
 * Sockets through the same begin() that outgoing ones use.
 */
#include "platform/net/Socket.h"

#include "platform/time/Clock.h"
#include "platform/time/Loop.h"

#include <asio.hpp>
#include <netinet/tcp.h>
#include <set>

using Tcp = asio::ip::tcp;

/// Never deleted: that would wait for name lookups that are still running.
static asio::io_context& context()
{
    static auto* context = [] {
        // restart() is needed because a context that runs out of work stops, and poll() would then
        // do nothing. The source must not run before this initializer returns, since it calls
        // context() itself.
        Loop::addSource([] {
            ::context().restart();
            ::context().poll();
        });
        return new asio::io_context(1);
    }();
    return *context;
}

/// Lets the system detect a silently lost connection after 30 s, whether data is being sent or not.
static void watchLine(Tcp::socket& socket)
{
    asio::error_code ignored;
    socket.set_option(asio::socket_base::keep_alive(true), ignored);
#ifdef TCP_USER_TIMEOUT
    // An idle line is probed after 15 s, then 3 times at intervals of 5 s: 15 + 3 * 5 = 30 s.
    // TCP_USER_TIMEOUT, in milliseconds, sets the same limit for sent data that is not
    // acknowledged.
    for (auto [option, value] :
         {std::pair{TCP_KEEPIDLE, 15}, {TCP_KEEPINTVL, 5}, {TCP_KEEPCNT, 3}, {TCP_USER_TIMEOUT, 30'000}})
        setsockopt(socket.native_handle(), IPPROTO_TCP, option, &value, sizeof value);
#endif
}

/// Ports that this process listens on.
static std::set<int> listening;

struct Socket::Connection : std::enable_shared_from_this<Connection> {
    // `all` holds plain pointers for quiet(); the destructor removes them again.
    explicit Connection(Socket* owner) : owner(owner) { all.insert(this); }
    Connection(Socket* owner, Tcp::socket accepted) : owner(owner), socket(std::move(accepted)) { all.insert(this); }
    ~Connection() { all.erase(this); }

    void connect(const std::string& host, int port)
    {
        // One timer covers both the name lookup and the connection attempts.
        patience.expires_after(15s);
        patience.async_wait([self = shared_from_this()](auto cancelled) {
            // Both checks are needed: cancel() cannot recall a handler that is already queued, but
            // `connecting` is false by then.
            if (!cancelled && self->connecting) self->fail("no answer");
        });
        connecting = true;
        asio::error_code noAddress;
        if (auto address = asio::ip::make_address(host, noAddress); !noAddress)
            return connectTo(Tcp::resolver::results_type::create({address, uint16_t(port)}, host, ""));
        resolver.async_resolve(host, std::to_string(port), [self = shared_from_this()](auto error, auto found) {
            if (!self->owner) return;
            if (error) return self->fail(error.message());
            self->connectTo(found);
        });
    }

    void connectTo(const Tcp::resolver::results_type& places)
    {
        // Tries the addresses one after the other until one accepts.
        asio::async_connect(socket, places, [self = shared_from_this()](auto error, const auto&) {
            if (!self->owner) return;
            if (error) return self->fail(error.message());
            self->patience.cancel();
            self->begin(self->owner, "connect");
        });
    }

    /// Starts reading only after the listeners of this event have been called.
    void begin(Dispatcher* announcer, EventType type)
    {
        asio::error_code ignored;
        socket.set_option(Tcp::no_delay(true), ignored);
        // flush() relies on this: write_some() then returns would_block instead of waiting when
        // the system's buffer is full.
        socket.non_blocking(true, ignored);
        watchLine(socket);
        // Set before the event, so that its listeners can already write.
        open = true;
        connecting = false;
        // Remembered because quiet() still needs the ports after the socket has closed.
        localPort = socket.local_endpoint(ignored).port();
        remotePort = socket.remote_endpoint(ignored).port();
        Ref<Socket> keep(owner);
        // An outgoing Socket announces itself, without data; a server announces the new Socket as
        // the data.
        announcer->dispatch(type, announcer == owner ? Value() : Value(owner));
        // A listener may have closed the Socket, which clears `owner`.
        if (owner) read();
    }

    void read()
    {
        socket.async_read_some(asio::buffer(block), [self = shared_from_this()](auto error, size_t count) {
            if (!self->owner) return;
            // Listeners may drop the last reference to the Socket while its event is being sent.
            Ref<Socket> keep(self->owner);
            if (error) return self->end(error);
            self->incoming.writeBytes({self->block.data(), count});
            self->received += count;
            self->owner->dispatch("socketData");
            // The next read starts only after the listeners return, so `block` is never
            // overwritten while in use.
            if (self->owner) self->read();
        });
    }

    void end(asio::error_code error)
    {
        // End of stream and a reset both count as closing by the peer; other errors become
        // "ioError".
        if (error != asio::error::eof && error != asio::error::connection_reset) return fail(error.message());
        open = false;
        owner->dispatch("close");
    }

    void fail(const std::string& problem)
    {
        // Taken before release() clears `owner`. The event comes last, so that a listener can call
        // connect() again at once.
        Ref<Socket> keep(owner);
        patience.cancel();
        open = false;
        release();
        keep->dispatch("ioError", problem);
    }

    /// Closes the connection as soon as everything written has been sent.
    void release()
    {
        owner = nullptr;
        connecting = false;
        asio::error_code ignored;
        resolver.cancel();
        // Unsent bytes postpone the closing: the handler waiting in flush() keeps the Connection
        // alive, and flush() calls release() again when the queue is empty.
        if (!outgoing.empty()) return;
        socket.shutdown(Tcp::socket::shutdown_send, ignored);
        socket.close(ignored);
    }

    void write(std::string_view bytes)
    {
        if (!open) throw std::runtime_error("not connected");
        // If bytes are waiting, a handler is already pending. Appending is then enough; it keeps
        // the order and avoids a second wait.
        bool waiting = !outgoing.empty();
        outgoing += bytes;
        // Counts bytes on acceptance, sent or not, so that quiet() regards queued ones as on their
        // way.
        written += bytes.size();
        if (!waiting && !flush()) throw std::runtime_error("the connection is broken");
    }

    bool flush()
    {
        asio::error_code error;
        // Removes what the system took. Of 100,000 bytes it may accept 60,000; the other 40,000
        // stay until the socket is writable.
        outgoing.erase(0, outgoing.empty() ? 0 : socket.write_some(asio::buffer(outgoing), error));
        if (error && error != asio::error::would_block) {
            // After a real error the rest can never be sent; an empty queue lets release() close
            // the socket.
            outgoing.clear();
        } else if (!outgoing.empty()) {
            socket.async_wait(Tcp::socket::wait_write, [self = shared_from_this()](auto error) {
                if (error) self->outgoing.clear();
                self->flush();
            });
            return true;
        }
        // Completes a release() that had to wait for the queue.
        if (!owner) release();
        return !error;
    }

    Socket* owner;
    Tcp::socket socket{context()};
    Tcp::resolver resolver{context()};
    asio::steady_timer patience{context()};
    bool open = false, connecting = false;
    std::string outgoing;
    ByteStream incoming;
    std::array<char, 1 << 16> block;

    // For quiet()
    int localPort = 0, remotePort = 0;
    size_t written = 0, received = 0;
    inline static std::set<Connection*> all;
};

bool Socket::quiet()
{
    for (Connection* one : Connection::all) {
        if (one->connecting) return false;
        if (!one->open) continue;
        auto other = std::find_if(Connection::all.begin(), Connection::all.end(), [&](Connection* other) {
            // The two ends of a connection have mirrored ports: 50000 to 8080 on one side, 8080 to
            // 50000 on the other.
            return other->localPort == one->remotePort && other->remotePort == one->localPort;
        });
        bool found = other != Connection::all.end();
        // Not accepted yet, closed by the other end, or data on its way
        if (found ? !(*other)->open || (*other)->received < one->written : listening.contains(one->remotePort))
            return false;
    }
    return true;
}

// `_connection` is never null, so the other methods need no check.
Socket::Socket() : _connection(std::make_shared<Connection>(this)) {}
Socket::~Socket() { close(); }
void Socket::onDispose() { close(); }

void Socket::connect(const std::string& host, int port)
{
    if (disposed()) return;
    close();
    // A new object rather than a reset one: handlers of the old Connection may still be pending,
    // and they find its `owner` null.
    _connection = std::make_shared<Connection>(this);
    _connection->connect(host, port);
}

bool Socket::connected() const { return _connection->open; }
bool Socket::connecting() const { return _connection->connecting; }

void Socket::close()
{
    _connection->patience.cancel();
    // Refuses further writes at once, even if release() still has bytes to send. A repeated
    // close() is harmless, as `owner` is null then.
    _connection->open = false;
    if (_connection->owner) _connection->release();
}

void Socket::write(std::string_view bytes) { _connection->write(bytes); }
ByteStream& Socket::input() { return _connection->incoming; }

struct SocketServer::Acceptor : std::enable_shared_from_this<Acceptor> {
    explicit Acceptor(SocketServer* owner) : owner(owner) {}

    void accept()
    {
        acceptor.async_accept([self = shared_from_this()](auto error, Tcp::socket accepted) {
            if (!self->owner) return;
            if (!error) {
                auto socket = make<Socket>();
                // Replaces the unconnected Connection that the constructor made.
                socket->_connection = std::make_shared<Socket::Connection>(socket.get(), std::move(accepted));
                // If no listener keeps a reference, the Socket is destroyed after this block and
                // the connection closes.
                socket->_connection->begin(self->owner, "connect");
            }
            if (self->owner) self->accept();
        });
    }

    SocketServer* owner;
    Tcp::acceptor acceptor{context()};
};

SocketServer::SocketServer() = default;
SocketServer::~SocketServer() { close(); }
void SocketServer::onDispose() { close(); }

bool SocketServer::listen(int port)
{
    close();
    _acceptor = std::make_shared<Acceptor>(this);
    auto& acceptor = _acceptor->acceptor;
    asio::error_code error;
    acceptor.open(Tcp::v4(), error);
    acceptor.set_option(Tcp::acceptor::reuse_address(true), error);
    acceptor.bind({asio::ip::address_v4::loopback(), asio::ip::port_type(port)}, error);
    if (!error) acceptor.listen(Tcp::acceptor::max_listen_connections, error);
    if (error) return close(), false;
    // Asks for the port instead of using the argument, which may be 0 for any free one.
    listening.insert(this->port());
    _acceptor->accept();
    return true;
}

int SocketServer::port() const
{
    asio::error_code error;
    return _acceptor ? _acceptor->acceptor.local_endpoint(error).port() : 0;
}

void SocketServer::close()
{
    if (!_acceptor) return;
    // Cleared first, so that the cancelled accept handler returns instead of accepting again.
    _acceptor->owner = nullptr;
    // Must come before the acceptor closes, because port() reads the number from the open
    // acceptor.
    listening.erase(port());
    asio::error_code ignored;
    _acceptor->acceptor.close(ignored);
    _acceptor.reset();
}
