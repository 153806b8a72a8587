#pragma once

#include "platform/io/Database.h"
#include "platform/net/Http.h"
#include "platform/net/Socket.h"
#include "platform/time/Clock.h"

#include <deque>
#include <functional>

/// What the client asked.
struct Request {
    int code = 0;
    std::vector<std::string> fields;

    /// Counted from 0; empty when it is missing.
    std::string field(size_t index) const { return index < fields.size() ? fields[index] : ""; }
    int number(size_t index) const { return Value(field(index)).toInt(); }
    /// "10403 12|3"
    std::string text() const;
};

/// The other side of the wire, for play and for tests: server list, update service and game server on the loopback
/// address. What it says stands in replies/*.json; code answers only where the request or the past matters.
class Peer : public Dispatcher
{
public:
    /// Reads "sqlite.db" of the package folder, as the client does.
    explicit Peer(const std::filesystem::path& package);

    /// Takes free ports unless they are given.
    bool listen(int gamePort = 0, int webPort = 0);
    /// Where the server list lies: the client's setting "serverList".
    std::string address() const;

    /// Overrides the answer to a code from now on; an absent body makes the peer silent on it.
    void reply(int code, Value body);
    /// Says something unasked.
    void push(int code, const Value& body);
    /// Everything the client asked since the last forget().
    const std::vector<Request>& sent() const { return _sent; }
    void forget() { _sent.clear(); }
    bool connected() const { return _client && _client->connected(); }

    // A bad line, by the clock

    /// Drops the connection.
    void drop();
    /// Both ways together take so long from now on.
    void delay(Ms way) { _delay = way.count(); }
    /// Nothing passes for so long, then everything at once.
    void fallSilent(Ms time) { _silentUntil = Clock::now() + time.count(); }
    enum class Cut { Before, After };
    /// Drops it when the client asks that the next time: before it is heard, or after it, so that the answer is lost.
    void cut(int code, Cut when) { _cuts[code] = when; }

    /// Puts a file on the update service: "latest/sqlite.db", "updatepackage/2/update.zip".
    void offer(const std::string& path, HttpServer::Response file) { _files[path] = std::move(file); }
    /// The entry of this server in the list; tests change its version or state.
    Value server = Value::record();

    // For the answers; State.h has what they do with the player

    /// The state of the account that plays.
    Value player;
    /// What lasts as long as he is signed in. What ends sooner is one record in it for each while, replaced as a whole:
    /// outing(), stay() and fight() of Tasks.h.
    Value memory = Value::record();
    /// Changes to the state of that account, which begins when it is new.
    void play(const std::string& account);
    /// Keeps all accounts in that file from now on: reads it, and save() writes it when something has changed.
    void keepIn(const std::filesystem::path& file);
    void save();
    Database tables;
    /// The first row of a query of the tables.
    Value row(const std::string& sql, std::initializer_list<Value::Pair> parameters = {});
    /// Says what the data files hold for a code, as if it had been asked.
    void sayFromData(const Request& request);
    const Value& data(std::string_view key) const { return _data[key]; }
    /// A record of the goods list with the count given, as windows show it.
    Value goods(int id, int count = 1);
    /// Adds to the balances and tells the client.
    void pay(int gold, int crystals);

private:
    void accept(Event& event);
    void pass(std::function<void()> what);
    void hear(const Request& request);
    void read();
    void answer(const Request& request);
    Value fill(const Value& body, const Request& request);
    HttpServer::Response serve(const HttpServer::Request& request);

    Ref<SocketServer> _game;
    Ref<HttpServer> _web;
    Ref<Socket> _client;
    Value _data = Value::record(), _accounts = Value::record();
    std::filesystem::path _file;
    std::string _saved;
    std::map<int, Value> _overrides;
    double _delay = 0, _silentUntil = 0;                            ///< ms
    std::deque<std::pair<double, std::function<void()>>> _underWay; ///< what arrives, and when
    std::map<int, Cut> _cuts;
    std::string _unread;
    std::vector<Request> _sent;
    std::map<std::string, HttpServer::Response> _files;
};

/// Code that answers a request. Each file of this folder lists its own:
///     const Answers answers{{10601, enterStreet}, {10604, listTasks}};
struct Answers {
    using Answer = void (*)(Peer&, const Request&);
    Answers(std::initializer_list<std::pair<int, Answer>> answers);
    static std::vector<int> codes();
};

/// The same for pages that the client gets: const Pages account{{"/account/code", sendCode}};
struct Pages {
    using Page = HttpServer::Response (*)(Peer&, const HttpServer::Request&);
    Pages(std::initializer_list<std::pair<const char* const, Page>> pages);
};
