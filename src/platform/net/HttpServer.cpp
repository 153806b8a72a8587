/*
 * Answers one GET request per connection and then closes it. The listener's "connect" event puts
 * each new socket into Server::clients; receive() gathers its bytes until the headers are
 * complete, has parse() read them, calls `answer`, and applies a requested range with cutRange().
 * forget() ends a connection, whether after the response or because the peer has gone. The percent
 * coding at the end serves parse() and other callers.
 */
#include "platform/net/Http.h"
#include "platform/net/Socket.h"

#include <charconv>
#include <fmt/format.h>

// 65,536 bytes; a request that reaches this without an end of its headers gets status 400.
constexpr size_t kLongestRequest = 64 << 10;

static std::string lowered(std::string text)
{
    for (char& c : text) c = char(std::tolower(uint8_t(c)));
    return text;
}

// Takes the request without its final empty line. "GET /a%20b?x=1&y HTTP/1.1" gives the path "/a
// b" and the query x = "1", y = "".
static HttpServer::Request parse(std::string_view text)
{
    HttpServer::Request request;
    auto lines = split(text, "\r\n");
    std::string address = split(lines[0], " ").at(1);
    size_t mark = address.find('?');
    request.path = percentDecode(address.substr(0, mark));
    if (mark != address.npos) {
        // Splits before decoding, so that an encoded "&" or "=" (%26, %3D) remains part of a name
        // or value.
        for (const std::string& pair : split(address.substr(mark + 1), "&")) {
            // Without "=", find() returns npos; min() turns that into the length, so the whole
            // pair becomes the name.
            size_t equals = std::min(pair.find('='), pair.size());
            request.query[percentDecode(pair.substr(0, equals))] =
                equals < pair.size() ? percentDecode(pair.substr(equals + 1)) : "";
        }
    }
    for (size_t i = 1; i < lines.size(); ++i)
        if (size_t colon = lines[i].find(": "); colon != std::string::npos)
            request.headers[lowered(lines[i].substr(0, colon))] = lines[i].substr(colon + 2);
    return request;
}

/// Reduces the body to the range that "bytes=from-to" asks for.
static void cutRange(std::string_view range, HttpServer::Response& response)
{
    // `to` starts at the last byte, which is what an open range means: from_chars leaves it alone
    // if no number follows the dash. Of 1000 bytes, "bytes=900-" gives 900 to 999.
    int64_t size = int64_t(response.body.size()), from = 0, to = size - 1;
    range.remove_prefix(std::min(range.size(), std::string_view("bytes=").size()));
    const char* end = range.data() + range.size();
    const char* dash = std::from_chars(range.data(), end, from).ptr;
    // Leaves the full response with status 200. "bytes=-500" ends here as well, since from_chars
    // reads -500 as one number and reaches the end.
    if (dash == end || *dash != '-') return;
    std::from_chars(dash + 1, end, to);
    // Also true for an empty body, as `from` is at least 0 = size. The 416 response replaces the
    // old one with its headers.
    if (from >= size || to < from) {
        response = {.status = 416, .headers = {{"content-range", fmt::format("bytes */{}", size)}}};
        return;
    }
    // "bytes=900-5000" of 1000 bytes becomes 900 to 999. Both ends are inclusive, hence the + 1
    // below.
    to = std::min(to, size - 1);
    response.status = 206;
    response.headers["content-range"] = fmt::format("bytes {}-{}/{}", from, to, size);
    response.body = response.body.substr(size_t(from), size_t(to - from + 1));
}

struct HttpServer::Server {
    void receive(Socket* client)
    {
        std::string& text = clients[client].text;
        text += client->input().readBytes(client->input().available());
        size_t end = text.find("\r\n\r\n");
        // Headers may arrive in several pieces; the text stays in `clients` until the next
        // "socketData".
        if (end == text.npos && text.size() < kLongestRequest) return;
        // Remains in force for other methods than GET and for headers that are too long.
        Response response{.status = 400};
        if (text.starts_with("GET ") && end != text.npos) {
            Request request = parse(text.substr(0, end));
            response = answer(request);
            auto range = request.headers.find("range");
            if (range != request.headers.end() && response.status == 200 && !response.whole) cutRange(range->second, response);
        }
        std::string head = fmt::format("HTTP/1.1 {} .\r\nconnection: close\r\ncontent-length: {}\r\n", response.status,
                                       response.body.size());
        for (const auto& [name, value] : response.headers) head += name + ": " + value + "\r\n";
        client->write(head + "\r\n");
        // The default of -1 becomes the largest size_t, so substr() yields the whole body. With
        // 100, only 100 bytes go out although content-length announces more, which looks like a
        // broken download to the client.
        client->write(std::string_view(response.body).substr(0, size_t(response.cutAfter)));
        forget(client);
    }

    void forget(Socket* client)
    {
        // The map may hold the last reference, and `client` is still needed after the erase.
        Ref<Socket> keep(client);
        clients.erase(client);
        client->dispose();
    }

    struct Client {
        Ref<Socket> socket;
        std::string text;
    };
    std::function<Response(const Request&)> answer;
    Ref<SocketServer> listener = make<SocketServer>();
    std::map<Socket*, Client> clients;
};

HttpServer::HttpServer(std::function<Response(const Request&)> answer) : _server(std::make_shared<Server>())
{
    _server->answer = std::move(answer);
    ::listen(_server->listener.get(), "connect", this, [this](Event& event) {
        auto* client = event.data.object<Socket>();
        // Holds the reference that keeps the accepted socket alive after this event.
        _server->clients[client].socket = client;
        ::listen(client, "socketData", this, [this, client] { _server->receive(client); });
        for (const char* type : {"close", "ioError"})
            ::listen(client, type, this, [this, client] { _server->forget(client); });
    });
}

HttpServer::~HttpServer() = default;
// A fresh Server releases the listener and its clients, yet leaves `_server` valid: port() then
// returns 0.
void HttpServer::onDispose() { _server = std::make_shared<Server>(); }
bool HttpServer::listen(int port) { return _server->listener->listen(port); }
int HttpServer::port() const { return _server->listener->port(); }

// Works byte by byte: "a b/c" with "/" kept becomes "a%20b/c", and a UTF-8 "é" becomes "%C3%A9".
std::string percentEncode(std::string_view text, std::string_view kept)
{
    std::string encoded;
    for (char c : text) {
        if (std::isalnum(uint8_t(c)) || std::string_view("-._~").find(c) != kept.npos || kept.find(c) != kept.npos)
            encoded += c;
        else
            encoded += fmt::format("%{:02X}", uint8_t(c));
    }
    return encoded;
}

std::string percentDecode(std::string_view text)
{
    std::string decoded;
    for (size_t i = 0; i < text.size(); ++i) {
        uint8_t byte = 0;
        const char* digits = text.data() + i + 1;
        // Both characters must be hex digits; incomplete or invalid sequences such as "%4" or
        // "%zz" are kept literally. A "+" becomes a space, while "%2B" gives a plus.
        if (text[i] == '%' && i + 2 < text.size() && std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2) {
            decoded += char(byte);
            i += 2;
        } else {
            decoded += text[i] == '+' ? ' ' : text[i];
        }
    }
    return decoded;
}
