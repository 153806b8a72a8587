#pragma once

#include "Habits.h"

#include "platform/io/Database.h"
#include "platform/net/Http.h"
#include "platform/net/Socket.h"
#include "platform/time/Clock.h"

#include <deque>
#include <functional>

/// A request from the client.
struct Request {
    int code = 0;
    std::vector<std::string> fields;

    /// Fields count from 0. Empty if the field is missing.
    std::string field(size_t index) const { return index < fields.size() ? fields[index] : ""; }
    int number(size_t index) const { return Value(field(index)).toInt(); }
    /// For example "10403 12|3".
    std::string text() const;
};

/// The game server for play and for tests: server list, update service and game server on the loopback address. Replies
/// that never change are in replies/*.json, by the code of the request and then by their own; all other requests are
/// answered by the code in features/.
class GameServer : public Dispatcher
{
public:
    /// Reads "sqlite.db" of the package folder, as the client does.
    explicit GameServer(const std::filesystem::path& package);

    /// Listens on the given ports; 0 = any free port. False if that fails.
    bool listen(int gamePort = 0, int webPort = 0);
    /// The address of the server list, for the client's setting "serverList".
    std::string address() const;

    /// Replaces the reply to a code from now on. With an absent body the server doesn't reply to it.
    void reply(int code, Value body);
    /// Sends a message to the client. `arrived` isn't called if the connection breaks before.
    void push(int code, const Value& body, std::function<void()> arrived = nullptr);
    /// All requests since the last clearRequests().
    const std::vector<Request>& requests() const { return _requests; }
    void clearRequests() { _requests.clear(); }
    bool connected() const { return _client && _client->connected(); }

    // For tests of a bad connection

    /// Drops the connection.
    void drop();
    /// Sets the latency: the time that a request and its reply need together.
    void delay(Ms roundTrip) { _delay = roundTrip.count(); }
    /// Holds back all messages for this time, then delivers them at once.
    void fallSilent(Ms time) { _silentUntil = Clock::now() + time.count(); }
    enum class Cut { Before, After };
    /// Drops the connection at the next request with this code. Before: the request isn't handled. After: it is, but
    /// the reply is lost.
    void cut(int code, Cut when) { _cuts[code] = when; }

    /// How this server differs from its own ways from now on.
    Habits habits;

    /// Puts a file on the update service: "latest/sqlite.db", "updatepackage/2/update.zip".
    void offer(const std::string& path, HttpServer::Response file) { _files[path] = std::move(file); }
    /// This server's entry in the server list. Tests change its version or state.
    Value listEntry = Value::record();

    // For the code that answers requests; see also State.h

    /// The state of the account that is signed in.
    Value player;
    /// The state of the session, never saved. What ends sooner than the session is a record in it that is replaced as a
    /// whole: outing(), streetState() and fight() in Features.h.
    Value memory = Value::record();
    /// Signs in this account; creates it if it is new.
    void play(const std::string& account);
    /// Loads all accounts from this file. From then on save() writes it whenever something has changed. Returns false
    /// if the file exists but can't be read; then save() doesn't write it.
    bool storeAccountsIn(const std::filesystem::path& file);
    bool save(); ///< false if the file can't be written; the player is told
    Database tables;
    /// The first row that a query of the tables returns.
    Value row(const std::string& sql, std::initializer_list<Value::Pair> parameters = {});
    const Value& data(std::string_view key) const { return _data[key]; }
    /// The record that the client shows for this kind of goods.
    Value goods(int id, int count = 1);
    /// Adds to the balances and tells the client.
    void pay(int gold, int crystals);
    /// Tells the client what a new day brings.
    void beginDay();

private:
    void accept(Event& event);
    void pass(int code, double pause, std::function<void()> what);
    void send(const Message& message, double pause);
    void handleRequest(Request request);
    void read();
    void answer(const Request& request);
    bool refuse(int code);
    void tellChanges();
    void watchDay();
    HttpServer::Response serve(const HttpServer::Request& request);

    Ref<SocketServer> _game;
    Ref<HttpServer> _web;
    Ref<Socket> _client;
    Value _data = Value::record(), _accounts = Value::record();
    std::filesystem::path _file;
    std::string _saved;
    std::map<int, Value> _overrides;
    int _asked = 0;                      ///< the code of the request that is being handled, or 0
    std::vector<Message> _answer;        ///< what is sent when it has been handled
    double _delay = 0, _silentUntil = 0; ///< ms
    static constexpr int kRequest = 0;
    struct Passing {
        double arrival, pause; ///< ms
        int code;              ///< of a message to the client; kRequest for a request
        std::function<void()> what;
    };
    std::deque<Passing> _underWay; ///< in the order of arrival
    std::map<int, Cut> _cuts;
    std::string _unread;
    std::vector<Request> _requests;
    std::map<std::string, HttpServer::Response> _files;
};

/// The functions that answer requests, by code. Each file in features/ registers its own:
///     const Answers answers{{10601, enterStreet}, {10604, listTasks}};
/// The server doesn't start if two of them have the same code.
struct Answers {
    using Answer = void (*)(GameServer&, const Request&);
    Answers(std::initializer_list<std::pair<int, Answer>> answers);
    static std::vector<int> codes();
};

/// The same for HTTP requests, by path: const Pages account{{"/account/code", sendCode}};
struct Pages {
    using Page = HttpServer::Response (*)(GameServer&, const HttpServer::Request&);
    Pages(std::initializer_list<std::pair<const char* const, Page>> pages);
};
