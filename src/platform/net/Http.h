#pragma once

#include "platform/event/Event.h"
#include "platform/io/Files.h"

#include <map>
#include <memory>

using Headers = std::map<std::string, std::string>; ///< names in lower case

/// One GET. Events: "progress" (data: record {loaded, total}, total -1 while unknown; the first as soon as the length
/// is known), "complete", "ioError" (data: "unreachable" or "refused"). abort() is allowed in every handler; nothing
/// follows it. At most 5 redirects, http and https only, certificates checked, failure after 15 s without a byte.
class HttpRequest : public Dispatcher
{
public:
    explicit HttpRequest(std::string url, Headers headers = {});
    ~HttpRequest() override;

    void start();
    void abort();

    int status() const;
    const Headers& headers() const;
    const Bytes& body() const;
    /// Takes what has arrived so far, for files too large to keep.
    Bytes take();
    static bool anyRunning();

private:
    void onDispose() override;
    struct Transfer;
    std::shared_ptr<Transfer> _transfer;
};

/// GET in one call: the body on status 200, else none.
void httpGet(Object* owner, std::string url, std::function<void(std::optional<Bytes>)> done, Headers headers = {});

/// A small responder on the loopback address, for the local server and tests. Answers `Range` by itself.
class HttpServer : public Dispatcher
{
public:
    struct Request {
        std::string path;
        std::map<std::string, std::string> query; ///< decoded
        Headers headers;
    };
    struct Response {
        int status = 200;
        Bytes body;
        Headers headers;
        int64_t cutAfter = -1; ///< closes the connection after so many bytes of the body
        bool whole = false;    ///< whatever part was asked for
    };
    explicit HttpServer(std::function<Response(const Request&)> answer);
    ~HttpServer() override;
    bool listen(int port);
    int port() const;

private:
    void onDispose() override;
    struct Server;
    std::shared_ptr<Server> _server;
};

std::string percentEncode(std::string_view text);
std::string percentDecode(std::string_view text);
