/*
 * Carries requests and replies between one client and the functions that answer them, and serves
 * the server list and update files over HTTP. Bytes from the socket are cut into requests by
 * read(), go through pass(), which imitates latency, and reach handleRequest(). While that runs,
 * push() only collects messages in _answer; afterwards they go through send() and pass() to the
 * client. Both directions share the queue _underWay, and drop() empties it together with the
 * connection.
 */
#include "Features.h"

#include "platform/base/Log.h"
#include "platform/io/Json.h"
#include "platform/net/Amf.h"
#include "platform/time/Timer.h"

#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

namespace
{

// The head of a request is a 2-byte code and a 4-byte length.
constexpr size_t kHead = 6, kLongestBody = 1 << 20;

// The features' Answers objects are constructed in no fixed order across source files. A static
// inside the function exists as soon as the first of them needs it.
std::map<int, Answers::Answer>& answers()
{
    static std::map<int, Answers::Answer> all;
    return all;
}

// These numbers are sent to the client, so their order must not change.
enum BodyType { Float = 1, Boolean, List, Integer, Text, Object };

std::string frame(int code, const Value& body)
{
    ByteStream content;
    // Stays Integer for the kinds without a case of their own, which are sent as toInt() gives
    // them.
    int type = Integer;
    switch (body.kind()) {
    case Value::Kind::Real:
        type = Float, content.writeFloat(float(body.toReal()));
        break;
    case Value::Kind::Boolean:
        type = Boolean, content.writeByte(body.toBool());
        break;
    case Value::Kind::Text:
        type = Text, content.writeBytes(body.text());
        break;
    case Value::Kind::List:
        type = List, content.writeBytes(encodeAmf(body));
        break;
    case Value::Kind::Record:
        type = Object, content.writeBytes(encodeAmf(body));
        break;
    default:
        content.writeInt(body.toInt());
    }
    // The length counts the content without the 7 bytes before it: an integer body has length 4
    // and makes 11 bytes in all.
    ByteStream whole;
    whole.writeInt(int(content.bytes().size()));
    whole.writeShort(code);
    whole.writeByte(type);
    whole.writeBytes(content.bytes());
    return whole.bytes();
}

} // namespace

Answers::Answers(std::initializer_list<std::pair<int, Answer>> list)
{
    for (auto& [code, answer] : list)
        if (!answers().try_emplace(code, answer).second)
            throw std::logic_error(fmt::format("Two features of the server answer the message code {}", code));
}

static std::map<std::string, Pages::Page>& pages()
{
    static std::map<std::string, Pages::Page> all;
    return all;
}

Pages::Pages(std::initializer_list<std::pair<const char* const, Page>> list)
{
    // insert() keeps the entry that is there, so the first function registered for a path stays.
    pages().insert(list.begin(), list.end());
}

std::vector<int> Answers::codes()
{
    std::vector<int> codes;
    for (auto& [code, answer] : answers()) codes.push_back(code);
    return codes;
}

std::string Request::text() const
{
    return fmt::format("{}{}{}", code, fields.empty() ? "" : " ", fmt::join(fields, "|"));
}

GameServer::GameServer(const std::filesystem::path& package)
    : _game(make<SocketServer>()), _web(make<HttpServer>([this](auto& request) { return serve(request); }))
{
    tables.open(package / "sqlite.db");
    for (auto& entry : std::filesystem::directory_iterator(REPLIES)) {
        Value file = parseJson(Files::load(entry.path()).value_or(""));
        if (!file.isRecord()) logLine("Damaged data: " + entry.path().string());
        // The keys must be compared before the merge; afterwards every one of them would be found.
        for (auto& key : file.keys())
            if (_data.has(key)) logLine("Twice in the data: " + key);
        _data.merge(file);
    }
    play("player");
    ::listen(_game.get(), "connect", this, &GameServer::accept);
    every(this, 1s, [this] { watchDay(); });
}

bool GameServer::listen(int gamePort, int webPort)
{
    if (!_game->listen(gamePort) || !_web->listen(webPort)) return false;
    // The ports are read only after listening, because for port 0 the system picks one. The merge
    // comes first so that the real port and address win over the data.
    listEntry.merge(_data["server"]);
    listEntry.set("ServerPort", _game->port());
    listEntry.set("url", address() + "update/");
    return true;
}

std::string GameServer::address() const { return fmt::format("http://127.0.0.1:{}/", _web->port()); }

void GameServer::reply(int code, Value body) { _overrides[code] = std::move(body); }

void GameServer::push(int code, const Value& body, std::function<void()> arrived)
{
    Message message{code, habits.written(code, body, _asked), std::move(arrived)};
    // Outside a request _asked is 0 and the message leaves at once.
    _asked ? _answer.push_back(std::move(message)) : send(message, habits.pause(code, true));
}

void GameServer::send(const Message& message, double pause)
{
    if (!connected()) return;
    // The body is encoded now, so later changes to it don't affect a message that is still on its
    // way.
    pass(message.code, pause, [this, bytes = frame(message.code, message.body), arrived = message.arrived] {
        try {
            _client->write(bytes);
        } catch (const std::runtime_error&) {
            return; // the connection has just broken, but the player must still get what he has paid for
        }
        if (arrived) arrived();
    });
}

/// Sends something one way. Messages that pause may overtake each other if they are about different subjects;
/// everything else keeps its order. If the connection breaks, whatever is still on its way is lost.
void GameServer::pass(int code, double pause, std::function<void()> what)
{
    // Each direction takes half the round trip. With a delay of 200, no silence and a pause of 50,
    // what is sent at 1000 arrives at 1150.
    double now = Clock::now(), arrival = std::max(now + _delay / 2, _silentUntil) + pause;
    bool isNext = arrival <= now;
    for (const Passing& other : _underWay) {
        bool isSameWay = (other.code == kRequest) == (code == kRequest);
        bool mayOvertake = pause && other.pause && Habits::subject(other.code) != Habits::subject(code);
        if (!isSameWay || mayOvertake) continue;
        // Waits for what is ahead: if that arrives at 1300, so does this, and not at 1150.
        arrival = std::max(arrival, other.arrival);
        isNext = false;
    }
    if (isNext) return what();
    // upper_bound puts it behind entries with the same arrival, which keeps their order.
    auto next = std::ranges::upper_bound(_underWay, arrival, {}, &Passing::arrival);
    _underWay.insert(next, {arrival, pause, code, std::move(what)});
    // Takes itself as a parameter so that it can set another timer. It delivers everything that is
    // due, not just its own entry, so a later timer may find nothing left to do.
    auto arrive = [this, arrival](auto& again) -> void {
        constexpr double kRounding = 0.001;
        while (!_underWay.empty() && _underWay.front().arrival <= Clock::now() + kRounding) {
            auto arrived = std::move(_underWay.front().what);
            // The entry is removed before it runs, since running it may add to the queue or clear
            // it.
            _underWay.pop_front();
            arrived();
        }
        // A timer that was set by a late timer fires early.
        if (double left = arrival - Clock::now(); left > kRounding) after(this, Ms(left), [again] { again(again); });
    };
    after(this, Ms(arrival - now), [arrive] { arrive(arrive); });
}

void GameServer::drop()
{
    if (_client) _client->dispose();
    _client = nullptr;
    // Half a request from the old connection must not be joined to the first bytes of the next.
    _unread.clear();
    _underWay.clear();
}

void GameServer::accept(Event& event)
{
    // There is one client at a time: a new connection replaces the old one.
    drop();
    _client = event.data.object<Socket>();
    ::listen(_client.get(), "socketData", this, &GameServer::read);
}

// A request consists of its code, the length of its body, and the body: the fields joined by "|", with the first and
// the last byte swapped.
void GameServer::read()
{
    _unread += _client->input().readBytes(_client->input().available());
    while (_unread.size() >= kHead) {
        ByteStream head(_unread.substr(0, kHead));
        // The mask keeps codes above 32767 positive: 0x9C40 is 40000, not -25536.
        int code = head.readShort() & 0xFFFF;
        size_t length = unsigned(head.readInt());
        if (length > kLongestBody) return drop();
        // Nothing has been consumed yet, so the next call reads the same head again with more
        // bytes behind it.
        if (_unread.size() < kHead + length) return;
        std::string body = _unread.substr(kHead, length);
        _unread.erase(0, kHead + length);
        // For example, "32|1" becomes "12|3".
        if (!body.empty()) std::swap(body.front(), body.back());
        Request request{code, body.empty() ? std::vector<std::string>() : split(body, "|")};
        // Without latency the request is handled right here and may drop the connection, which
        // clears _unread. That is why its bytes were erased first.
        pass(kRequest, 0, [=, this] { handleRequest(request); });
    }
}

void GameServer::handleRequest(Request request)
{
    habits.understand(request);
    // extract() also removes the entry, so a cut works once. With Cut::After the request is
    // handled without a connection, and send() discards the reply.
    auto cut = _cuts.extract(request.code);
    if (cut) drop();
    if (cut && cut.mapped() == Cut::Before) return;
    _requests.push_back(request);
    _asked = request.code;
    // A reply set with reply() can't be refused or rearranged. refuse() pushes its messages
    // itself, so _asked must be set before.
    bool isByHabit = !_overrides.contains(request.code), isRefused = isByHabit && refuse(request.code);
    if (!isRefused) guarded([&] { answer(request); });
    _asked = 0;
    if (isByHabit && !isRefused) habits.arrange(_answer, request.code);
    double pause = 0;
    // Pauses add up: 30 and then 20 send the messages after 30 and 50 ms. exchange() empties
    // _answer first, ready for the next request.
    for (const Message& message : std::exchange(_answer, {})) {
        pause += habits.pause(request.code, !pause);
        send(message, pause);
    }
}

void GameServer::answer(const Request& request)
{
    bool isLogin = request.code == 10000 || request.code == 10050;
    bool wasAway = !isLogin && passTime(*this); // a login does this itself, after it has returned what a fight had cost
    // A replaced reply comes before a feature's function, and that before the fixed replies from
    // the files.
    if (auto own = _overrides.find(request.code); own != _overrides.end()) {
        if (!own->second.isAbsent()) push(request.code, own->second);
    } else if (auto found = answers().find(request.code); found != answers().end()) {
        found->second(*this, request);
    } else if (std::string code = std::to_string(request.code); _data.has(code)) {
        for (auto& reply : _data[code].keys()) push(Value(reply).toInt(), _data[code][reply]);
    } else {
        logOnce("No answer to " + code);
    }
    // The screen of a game that has slept shows what was true before.
    wasAway && !habits.isMute() ? beginDay() : tellChanges();
}

/// Refuses a request if that is one of the server's habits.
bool GameServer::refuse(int code)
{
    Value text = row("SELECT Info FROM language WHERE Name = :name", {{"name", fmt::format("{}_-1", code)}});
    auto refusal = habits.refusal(code, !text.isAbsent());
    if (refusal)
        for (const Message& message : *refusal) push(message.code, message.body);
    // An empty list is a refusal too, one without any message.
    return refusal.has_value();
}

void GameServer::tellChanges()
{
    AfterAnswer::run(*this);
    tellMarks(*this);
}

Value GameServer::row(const std::string& sql, std::initializer_list<Value::Pair> parameters)
{
    return tables.query(sql, Value::record(parameters))[0];
}

void GameServer::pay(int gold, int crystals)
{
    earn(*this, "GameMoney", gold);
    earn(*this, "Money", crystals);
}

HttpServer::Response GameServer::serve(const HttpServer::Request& request)
{
    if (request.path == "/ServerList_Zandri.aspx") {
        Value list = Value::list({listEntry}), users = Value::list();
        for (const Value& other : _data["servers"]) {
            // Another server's entry inherits whatever its data doesn't state. Without copy() the
            // merge would change this server's own entry.
            list.push(listEntry.copy());
            list.back().merge(other);
        }
        auto asking = request.query.find("uid"); // who has not played yet has no hero
        Value heroes = asking == request.query.end() ? Value() : _accounts[asking->second]["RoleList"];
        if (Value leader = find(heroes, "IsHead", true); leader.isRecord())
            users.push(
                Value::record({{"Admin_ServerId", listEntry["Id"]}, {"Pic", leader["RoleId"]}, {"Lv", leader["Lv"]}}));
        return {.body = toJson(Value::record({{"ServerList", list}, {"UserList", users}}))};
    }
    if (auto page = pages().find(request.path); page != pages().end()) {
        HttpServer::Response response = page->second(*this, request);
        // A page may change the player's state just as a request does. _asked is 0 here, so the
        // messages don't wait for an answer.
        tellChanges();
        return response;
    }
    constexpr std::string_view update = "/update/";
    // "/update/latest/sqlite.db" finds the file offered as "latest/sqlite.db"; other paths end in
    // 404.
    auto file = request.path.starts_with(update) ? _files.find(request.path.substr(update.size())) : _files.end();
    return file != _files.end() ? file->second : HttpServer::Response{.status = 404};
}
