#pragma once

#include "platform/event/Event.h"
#include "platform/io/Files.h"

#include <map>
#include <memory>

using Headers = std::map<std::string, std::string>; ///< names in lower case

/// One GET request. Events: "progress" (data: record {loaded, total}; total is -1 if unknown; the first one comes as
/// soon as the headers have arrived), "complete", "ioError" (data: "unreachable" or "refused"). Handlers may call
/// abort(); no event follows it. Follows at most 5 redirects, allows http and https only, checks certificates, and
/// fails after 15 s without data.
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
    /// Returns and removes the bytes received so far, for files that are too large for memory.
    Bytes take();
    static bool anyRunning();

private:
    void onDispose() override;
    struct Transfer;
    std::shared_ptr<Transfer> _transfer;
};

/// Sends a GET request; `done` gets the body if the status is 200, else nothing.
void httpGet(Object* owner, std::string url, std::function<void(std::optional<Bytes>)> done, Headers headers = {});

/// A small HTTP server on the loopback address, for the local server and tests. It handles the header `Range` itself.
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
        bool whole = false;    ///< sends the whole body even if only a range was requested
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

/// `kept` are characters that stay as they are, such as the slashes of a path.
std::string percentEncode(std::string_view text, std::string_view kept = "");
std::string percentDecode(std::string_view text);
