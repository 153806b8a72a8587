/*
 * Runs GET requests without blocking, on one curl multi handle that the transfers share. start()
 * sets up an easy handle and enters the transfer in running(); the loop then calls poll(), which
 * lets curl work. The callbacks onHeader() and onBody() only store what arrives, and poll()
 * informs the listeners afterwards through tell() and finish(). The owner pointer decides whether
 * anybody is still informed: stop() clears it, so an aborted request sends nothing more and a
 * stopped one cannot be started again. httpGet() wraps one request in a single callback.
 */
#include "platform/net/Http.h"

#include "platform/time/Loop.h"

#include <algorithm>
#include <curl/curl.h>

constexpr long kPatience = 15;            // seconds without a byte
// 16 << 20 is 16,777,216 bytes. Only bytes still in `body` count, so a larger file gets through if
// the listeners call take() often enough.
constexpr size_t kMostWaiting = 16 << 20; // bytes not fetched by take(); beyond that the transfer fails

struct HttpRequest::Transfer : std::enable_shared_from_this<Transfer> {
    Transfer(HttpRequest* owner, std::string url, Headers asked)
        : owner(owner), url(std::move(url)), asked(std::move(asked))
    {
    }

    void start();
    void stop();
    void tell();
    void finish(CURLcode result);

    static void poll();
    static size_t onHeader(char* bytes, size_t size, size_t count, void* transfer);
    static size_t onBody(char* bytes, size_t size, size_t count, void* transfer);

    /// All transfers that are running.
    static std::vector<std::shared_ptr<Transfer>>& running()
    {
        // Never deleted, so that a request destroyed while the program exits can still remove
        // itself.
        static auto* running = new std::vector<std::shared_ptr<Transfer>>;
        return *running;
    }

    // Null after stop(). The Transfer may outlive its request for a moment, because poll() holds
    // shared pointers to it.
    HttpRequest* owner;
    std::string url;
    Headers asked, headers;
    CURL* easy = nullptr;
    curl_slist* lines = nullptr;
    int status = 0;
    Bytes body;
    // `told` starts at -1, unlike `loaded`, so that the first tell() reports 0 bytes as soon as
    // the headers are in.
    int64_t loaded = 0, total = -1, told = -1;
    bool lengthKnown = false;
};

/// Hosts that are reached without the system's proxy: those that the environment names, and this device.
static const std::string& unproxied()
{
    static const std::string hosts = [] {
        std::string hosts = "localhost,127.0.0.1,::1";
        for (const char* name : {"no_proxy", "NO_PROXY"})
            if (const char* others = std::getenv(name)) hosts += std::string(",") + others;
        return hosts;
    }();
    return hosts;
}

static CURLM* multi()
{
    // The comma makes sure that curl's global setup runs once and before the first handle is
    // created.
    static CURLM* multi = (curl_global_init(CURL_GLOBAL_DEFAULT), curl_multi_init());
    return multi;
}

size_t HttpRequest::Transfer::onHeader(char* bytes, size_t size, size_t count, void* to)
{
    auto& transfer = *static_cast<Transfer*>(to);
    std::string_view line(bytes, size * count);
    while (!line.empty() && (line.back() == '\r' || line.back() == '\n')) line.remove_suffix(1);
    // A new response begins: the one before was a redirect.
    if (line.starts_with("HTTP/")) transfer.headers.clear(), transfer.total = -1;
    // An empty line ends the header block, so status and length can be judged now.
    if (line.empty()) {
        long status = 0;
        curl_easy_getinfo(transfer.easy, CURLINFO_RESPONSE_CODE, &status);
        transfer.status = int(status);
        // False for interim answers such as 100 and for redirects such as 301 with a location, so
        // that tell() waits for the real response. A 304 without a location counts as final.
        transfer.lengthKnown = status >= 200 && !(status >= 300 && transfer.headers.contains("location"));
        if (auto length = transfer.headers.find("content-length"); length != transfer.headers.end())
            transfer.total = Value(length->second).toInt64();
    } else if (size_t colon = line.find(':'); colon != line.npos) {
        std::string name(line.substr(0, colon));
        // The cast matters: std::tolower is undefined for negative values, which a plain char may
        // hold.
        std::transform(name.begin(), name.end(), name.begin(), [](char c) { return char(std::tolower(uint8_t(c))); });
        size_t value = line.find_first_not_of(" \t", colon + 1);
        // If a name is repeated, the last value wins.
        transfer.headers[name] = value == line.npos ? "" : line.substr(value);
    }
    return size * count;
}

size_t HttpRequest::Transfer::onBody(char* bytes, size_t size, size_t count, void* to)
{
    auto& transfer = *static_cast<Transfer*>(to);
    // Any count other than the one passed in makes curl fail the transfer with a write error,
    // which finish() reports as "unreachable".
    if (transfer.body.size() + size * count > kMostWaiting) return 0; // ends the transfer
    transfer.body.append(bytes, size * count);
    transfer.loaded += int64_t(size * count);
    return size * count;
}

void HttpRequest::Transfer::start()
{
    // Does nothing if the transfer is already running or has been stopped.
    if (easy || !owner) return;
    easy = curl_easy_init();
    curl_easy_setopt(easy, CURLOPT_URL, url.c_str());
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_FOLLOWLOCATION, 1L);
    curl_easy_setopt(easy, CURLOPT_MAXREDIRS, 5L);
    curl_easy_setopt(easy, CURLOPT_NOPROXY, unproxied().c_str());
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, kPatience);
    // Together with the next option: less than one byte per second over 15 seconds ends the
    // transfer.
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, kPatience);
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_BUFFERSIZE, 256L << 10);
    // Curl keeps this raw pointer. It stays valid because running() holds the transfer until
    // stop() has removed the handle.
    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_HEADERFUNCTION, onHeader);
    curl_easy_setopt(easy, CURLOPT_HEADERDATA, this);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, onBody);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    // Curl does not copy this list, so `lines` has to live as long as the handle.
    for (const auto& [name, value] : asked) lines = curl_slist_append(lines, (name + ": " + value).c_str());
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, lines);
    curl_multi_add_handle(multi(), easy);
    running().push_back(shared_from_this());
    Loop::addSource(poll);
}

void HttpRequest::Transfer::stop()
{
    owner = nullptr;
    if (!easy) return;
    // The order counts: the handle must leave the multi handle before its cleanup, and the header
    // list may be freed only after that.
    curl_multi_remove_handle(multi(), easy);
    curl_easy_cleanup(std::exchange(easy, nullptr));
    curl_slist_free_all(std::exchange(lines, nullptr));
    std::erase(running(), shared_from_this());
}

void HttpRequest::Transfer::tell()
{
    if (!owner || !lengthKnown || told == loaded) return;
    told = loaded;
    owner->dispatch("progress", Value::record({{"loaded", loaded}, {"total", total}}));
}

void HttpRequest::Transfer::finish(CURLcode result)
{
    // Reports bytes that came in with the last step, so that "progress" is complete before the
    // end. A listener may abort here, hence the check that follows.
    tell();
    if (!owner) return;
    Ref<HttpRequest> keep(owner);
    // Stops before the last event, so that listeners already find the request out of running().
    // `keep` is needed because stop() clears `owner`.
    stop();
    switch (result) {
    // The HTTP status plays no part here: a 404 also ends with "complete".
    case CURLE_OK:
        return keep->dispatch("complete");
    case CURLE_UNSUPPORTED_PROTOCOL:
    case CURLE_URL_MALFORMAT:
    case CURLE_TOO_MANY_REDIRECTS:
    case CURLE_PEER_FAILED_VERIFICATION:
    case CURLE_SSL_CACERT_BADFILE:
        return keep->dispatch("ioError", "refused");
    default:
        return keep->dispatch("ioError", "unreachable");
    }
}

/// Listeners are called here instead of in curl's callbacks, so that they may abort and start requests.
void HttpRequest::Transfer::poll()
{
    int count = 0;
    curl_multi_perform(multi(), &count);
    // Collected first, because a listener that aborts removes a handle, and that invalidates
    // curl's messages. The shared pointers keep the transfers alive meanwhile.
    std::vector<std::pair<std::shared_ptr<Transfer>, CURLcode>> ended;
    while (CURLMsg* message = curl_multi_info_read(multi(), &count)) {
        Transfer* transfer = nullptr;
        curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
        if (message->msg == CURLMSG_DONE) ended.emplace_back(transfer->shared_from_this(), message->data.result);
    }
    // Iterates over a copy, since listeners may start or stop requests and so change running().
    for (const auto& transfer : std::vector(running())) transfer->tell();
    for (const auto& [transfer, result] : ended) transfer->finish(result);
}

HttpRequest::HttpRequest(std::string url, Headers headers)
    : _transfer(std::make_shared<Transfer>(this, std::move(url), std::move(headers)))
{
}

HttpRequest::~HttpRequest() { abort(); }
void HttpRequest::onDispose() { abort(); }
void HttpRequest::start() { _transfer->start(); }
void HttpRequest::abort() { _transfer->stop(); }
int HttpRequest::status() const { return _transfer->status; }
const Headers& HttpRequest::headers() const { return _transfer->headers; }
const Bytes& HttpRequest::body() const { return _transfer->body; }
bool HttpRequest::anyRunning() { return !Transfer::running().empty(); }
// Emptying `body` makes room below kMostWaiting; `loaded` goes on counting.
Bytes HttpRequest::take() { return std::exchange(_transfer->body, {}); }

void httpGet(Object* owner, std::string url, std::function<void(std::optional<Bytes>)> done, Headers headers)
{
    auto request = make<HttpRequest>(std::move(url), std::move(headers));
    // The listeners keep the request alive until it ends or its owner is disposed.
    auto end = [request, done = std::move(done)](Event& event) {
        // Stays empty for an error or a status other than 200. Nobody calls take() before the end,
        // so a body above kMostWaiting ends up here as an error, too.
        std::optional<Bytes> body;
        if (event.type == "complete" && request->status() == 200) body = request->take();
        // Copied to the stack because disposing the request may destroy this listener and `done`
        // with it.
        auto tell = done;
        request->dispose();
        tell(std::move(body));
    };
    for (const char* type : {"complete", "ioError"})
        listen(request.get(), type, owner ? owner : static_cast<Object*>(request.get()), end);
    request->start();
}
