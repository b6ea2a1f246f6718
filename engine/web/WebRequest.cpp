#include "engine/web/WebRequest.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/web/WebAddress.h"

namespace engine {
namespace {

using Clock = std::chrono::steady_clock;

constexpr int maxRedirects = 5;
constexpr auto maxTimePerFrame = std::chrono::milliseconds(4);  // time limit for receiving data

std::vector<std::string>& PlainHttpHosts() {
    static std::vector<std::string> hosts;
    return hosts;
}

bool IsLoopback(const std::string& host) {
    in_addr address;
    if (inet_pton(AF_INET, host.c_str(), &address) == 1) return (ntohl(address.s_addr) >> 24) == 127;
    return strcasecmp(host.c_str(), "localhost") == 0 || host == "[::1]";
}

bool IsPlainHttpHost(const std::string& host) {
    if (IsLoopback(host)) return true;
    for (const std::string& allowed : PlainHttpHosts())
        if (strcasecmp(allowed.c_str(), host.c_str()) == 0) return true;
    return false;
}

bool IsValidHeader(const std::string& name, const std::string& value) {
    auto isToken = [](unsigned char c) { return c > ' ' && c < 127 && c != ':'; };
    auto isControl = [](unsigned char c) { return (c < ' ' && c != '\t') || c == 127; };
    return !name.empty() && std::all_of(name.begin(), name.end(), isToken) &&
           std::none_of(value.begin(), value.end(), isControl);
}

const char* StatusName(int status) {
    static constexpr std::pair<int, const char*> names[] = {
        {301, "Moved Permanently"},
        {302, "Found"},
        {303, "See Other"},
        {304, "Not Modified"},
        {307, "Temporary Redirect"},
        {308, "Permanent Redirect"},
        {400, "Bad Request"},
        {401, "Unauthorized"},
        {403, "Forbidden"},
        {404, "Not Found"},
        {405, "Method Not Allowed"},
        {408, "Request Timeout"},
        {409, "Conflict"},
        {410, "Gone"},
        {413, "Content Too Large"},
        {414, "URI Too Long"},
        {429, "Too Many Requests"},
        {500, "Internal Server Error"},
        {501, "Not Implemented"},
        {502, "Bad Gateway"},
        {503, "Service Unavailable"},
        {504, "Gateway Timeout"},
        {507, "Insufficient Storage"},
    };
    for (const auto& [knownStatus, name] : names)
        if (knownStatus == status) return name;
    if (status >= 500) return "Server Error";
    if (status >= 400) return "Request Refused";
    return "Unexpected Reply";
}

// Returns an error message without digits. curl's own messages may contain addresses and port numbers, which
// callers would mistake for an HTTP status.
const char* TransportError(CURLcode code) {
    switch (code) {
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_RESOLVE_PROXY:
            return "The host was not found";
        case CURLE_COULDNT_CONNECT:
            return "The host could not be reached";
        case CURLE_OPERATION_TIMEDOUT:
            return "The request timed out";
        case CURLE_PEER_FAILED_VERIFICATION:
            return "The certificate of the host was refused";
        case CURLE_SSL_CONNECT_ERROR:
            return "The secure connection failed";
        case CURLE_GOT_NOTHING:
        case CURLE_PARTIAL_FILE:
        case CURLE_SEND_ERROR:
        case CURLE_RECV_ERROR:
            return "The connection was lost";
        case CURLE_WRITE_ERROR:
            return "The reply is too long";
        default:
            return "The request failed";
    }
}

}  // namespace

// The state of a request: curl's handle and, once the transfer has ended, its result.
struct WebRequest::Transfer {
    CURL* easy = curl_easy_init();  // curl's handle of this request
    curl_slist* headers = nullptr;
    std::optional<std::string> body;
    Clock::time_point deadline = Clock::time_point::max();  // max: no limit
    std::size_t maxBytes;
    bool followsRedirects = false;
    bool allowPlainHttp = false;
    int redirectCount = 0;

    std::uint64_t sentInFrame = Time::Frame();
    bool isDone = false;
    std::string refusal;  // error if the request can't be sent; reported in the next frame
    std::string error;
    int status = 0;
    bool hasBytes = false;  // true if a complete reply with content has arrived (see Bytes)
    std::string bytes;      // the reply, as far as it has been received
    WebHeaders replyHeaders;

    Transfer(std::string_view address, WebRequestOptions options);
    ~Transfer();

    void SetHeaders(const WebHeaders& requestHeaders);
    void Start(const std::string& address);
    bool FollowRedirect();
    void Finish(CURLcode code);
    static std::size_t Receive(char* data, std::size_t, std::size_t size, void* transferPointer);
};

// Runs the transfers of all web requests. Requests that can't be sent, for example because their address is
// malformed, fail in the next frame.
struct WebTransfers {
    using Transfer = WebRequest::Transfer;
    CURLM* multi;  // curl's handle of all running transfers
    std::vector<Transfer*> refusedTransfers;

    WebTransfers() {
        RunEveryFrame(Stage::Input, [this] { Poll(0); });
        curl_global_init(CURL_GLOBAL_DEFAULT);
        multi = curl_multi_init();
    }

    // The instance is never destroyed, because static WebRequest objects still use it when the program exits.
    static WebTransfers& Instance() {
        static WebTransfers& instance = *new WebTransfers;
        return instance;
    }

    void Remove(Transfer* transfer) {
        std::erase(refusedTransfers, transfer);
        curl_multi_remove_handle(multi, transfer->easy);
    }

    void FinishRefused() {
        for (Transfer* transfer : refusedTransfers) {
            transfer->error = transfer->refusal;
            transfer->isDone = true;
        }
        refusedTransfers.clear();
    }

    // Sends and receives the data that is available, and finishes complete transfers. Returns the number of
    // transfers that were still running.
    int Perform() {
        int runningCount = 0;
        curl_multi_perform(multi, &runningCount);

        int remainingMessages = 0;
        while (CURLMsg* message = curl_multi_info_read(multi, &remainingMessages)) {
            // Removing the handle deletes the message.
            CURL* easy = message->easy_handle;
            const CURLcode code = message->data.result;
            Transfer* transfer = nullptr;
            curl_easy_getinfo(easy, CURLINFO_PRIVATE, &transfer);
            curl_multi_remove_handle(multi, easy);

            const bool isRedirected = code == CURLE_OK && transfer->FollowRedirect();
            if (!isRedirected) transfer->Finish(code);
        }
        return runningCount;
    }

    void WaitForData(int milliseconds) {
        // If no request is running, the wait is short, because the caller may be waiting for another thread.
        constexpr int maxIdleMilliseconds = 2;
        const bool isRunning = Perform() > 0;
        const int timeout = isRunning ? milliseconds : std::min(milliseconds, maxIdleMilliseconds);
        curl_multi_poll(multi, nullptr, 0, timeout, nullptr);
    }

    // Receives data until no more is available or maxTimePerFrame has passed. Receiving only once per frame
    // would slow down large replies, which arrive in many pieces. Returns true if transfers are still
    // running.
    bool Poll(int waitMilliseconds) {
        const bool wasRefused = !refusedTransfers.empty();
        FinishRefused();
        if (waitMilliseconds > 0 && !wasRefused) WaitForData(waitMilliseconds);

        const Clock::time_point end = Clock::now() + maxTimePerFrame;
        int readyCount = 1;  // number of connections that have received more data
        int runningCount = Perform();
        while (runningCount > 0 && readyCount > 0 && Clock::now() < end) {
            curl_multi_poll(multi, nullptr, 0, 0, &readyCount);
            runningCount = Perform();
        }
        return runningCount > 0;
    }

    void PollUntil(Clock::time_point end) {
        auto remainingMilliseconds = [end] {
            return std::chrono::floor<std::chrono::milliseconds>(end - Clock::now()).count();
        };
        int runningCount = Perform();
        while (runningCount > 0 && remainingMilliseconds() > 0) {
            curl_multi_poll(multi, nullptr, 0, int(remainingMilliseconds()), nullptr);
            runningCount = Perform();
        }
        std::this_thread::sleep_until(end);
    }
};

WebRequest::Transfer::Transfer(std::string_view address, WebRequestOptions options)
    : body(std::move(options.body)), maxBytes(options.maxBytes), allowPlainHttp(options.allowPlainHttp) {
    followsRedirects = options.headers.empty() && !body;
    if (options.timeoutSeconds > 0) {
        const std::chrono::duration<double> timeout(options.timeoutSeconds);
        deadline = Clock::now() + std::chrono::duration_cast<Clock::duration>(timeout);
    }

    curl_easy_setopt(easy, CURLOPT_PRIVATE, this);
    curl_easy_setopt(easy, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(easy, CURLOPT_CONNECTTIMEOUT, long(options.idleTimeoutSeconds));
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_TIME, long(options.idleTimeoutSeconds));
    curl_easy_setopt(easy, CURLOPT_LOW_SPEED_LIMIT, 1L);  // bytes per second
    curl_easy_setopt(easy, CURLOPT_PROTOCOLS_STR, "http,https");
    curl_easy_setopt(easy, CURLOPT_BUFFERSIZE, 256L * 1024);
    curl_easy_setopt(easy, CURLOPT_WRITEFUNCTION, &Transfer::Receive);
    curl_easy_setopt(easy, CURLOPT_WRITEDATA, this);
    if (body) {
        curl_easy_setopt(easy, CURLOPT_FRESH_CONNECT, long(!options.isIdempotent));
        curl_easy_setopt(easy, CURLOPT_POST, 1L);
        curl_easy_setopt(easy, CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(body->size()));
        curl_easy_setopt(easy, CURLOPT_POSTFIELDS, body->c_str());
    }

    SetHeaders(options.headers);
    Start(std::string(address));
}

WebRequest::Transfer::~Transfer() {
    if (!isDone) WebTransfers::Instance().Remove(this);
    curl_easy_cleanup(easy);
    curl_slist_free_all(headers);
}

void WebRequest::Transfer::SetHeaders(const WebHeaders& requestHeaders) {
    // Disables "Expect: 100-continue", which costs an extra round trip before a large body.
    headers = curl_slist_append(headers, "Expect:");
    for (const auto& [name, value] : requestHeaders) {
        if (!IsValidHeader(name, value)) refusal = "A header is malformed";
        // Ignores the caller's Content-Length header, because curl computes the length from the body.
        if (strcasecmp(name.c_str(), "Content-Length") == 0) continue;
        // curl would remove a header that ends with a colon. A semicolon makes it send an empty value.
        const std::string header = value.empty() ? name + ";" : name + ": " + value;
        headers = curl_slist_append(headers, header.c_str());
    }
    curl_easy_setopt(easy, CURLOPT_HTTPHEADER, headers);
}

// Sends the request to an address. If that isn't allowed, the request fails in the next frame.
void WebRequest::Transfer::Start(const std::string& addressText) {
    const WebAddress address = WebAddress::Parse(addressText);
    if (address.scheme != "http" && address.scheme != "https")
        refusal = "The address is malformed";
    else if (address.scheme == "http" && !allowPlainHttp && !IsPlainHttpHost(address.host))
        refusal = "The host may only be reached over a secure connection";
    if (address.scheme == "https") allowPlainHttp = false;  // a redirect must not downgrade the connection
    if (!refusal.empty()) {
        WebTransfers::Instance().refusedTransfers.push_back(this);
        return;
    }

    const bool hasTimeLimit = deadline != Clock::time_point::max();
    if (hasTimeLimit) {
        const long remaining = std::chrono::ceil<std::chrono::milliseconds>(deadline - Clock::now()).count();
        curl_easy_setopt(easy, CURLOPT_TIMEOUT_MS, std::max(1L, remaining));  // 0 would mean no limit
    }
    curl_easy_setopt(easy, CURLOPT_PROXY, IsLoopback(address.host) ? "" : nullptr);
    curl_easy_setopt(easy, CURLOPT_URL, address.text.c_str());
    curl_multi_add_handle(WebTransfers::Instance().multi, easy);
}

// Returns false if the reply isn't a redirect, or if this redirect may not be followed.
bool WebRequest::Transfer::FollowRedirect() {
    char* nextAddress = nullptr;
    curl_easy_getinfo(easy, CURLINFO_REDIRECT_URL, &nextAddress);
    if (!nextAddress || !followsRedirects) return false;
    ++redirectCount;
    if (redirectCount > maxRedirects) return false;
    bytes.clear();
    Start(nextAddress);
    return true;
}

// Stores the result of the request.
void WebRequest::Transfer::Finish(CURLcode code) {
    long responseCode = 0;
    curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &responseCode);
    status = int(responseCode);
    if (code != CURLE_OK)
        error = TransportError(code);
    else if (status < 200 || status > 299)
        error = std::to_string(status) + " " + StatusName(status);

    const bool isWithoutContent = status == 204 || status == 304;
    hasBytes = code == CURLE_OK && !isWithoutContent;

    constexpr int lastRequest = -1;  // not the redirects that led to it
    curl_header* header = curl_easy_nextheader(easy, CURLH_HEADER, lastRequest, nullptr);
    while (header) {
        replyHeaders.emplace_back(header->name, header->value);
        header = curl_easy_nextheader(easy, CURLH_HEADER, lastRequest, header);
    }
    isDone = true;
}

// Called by curl for each part of the reply.
std::size_t WebRequest::Transfer::Receive(char* data, std::size_t, std::size_t size, void* transferPointer) {
    constexpr std::size_t aborted = 0;  // returning any count other than `size` aborts the transfer
    auto& transfer = *static_cast<Transfer*>(transferPointer);
    if (size > transfer.maxBytes - transfer.bytes.size()) return aborted;
    try {
        transfer.bytes.append(data, size);
        return size;
    } catch (const std::exception&) {
        return aborted;  // out of memory
    }
}

WebRequest::WebRequest() = default;
WebRequest::WebRequest(std::string_view address, WebRequestOptions options)
    : transfer(std::make_unique<Transfer>(address, std::move(options))) {}
WebRequest::~WebRequest() = default;
WebRequest::WebRequest(WebRequest&&) noexcept = default;
WebRequest& WebRequest::operator=(WebRequest&&) noexcept = default;

WebRequest WebRequest::Get(std::string_view address, WebRequestOptions options) {
    options.body.reset();
    return WebRequest(address, std::move(options));
}

WebRequest WebRequest::Post(std::string_view address, std::string body, WebHeaders headers) {
    return WebRequest(address, {.headers = std::move(headers), .body = std::move(body)});
}

void WebRequest::Cancel() { transfer.reset(); }

bool WebRequest::IsDone() const {
    return transfer && transfer->isDone && transfer->sentInFrame != Time::Frame();
}

float WebRequest::Progress() const {
    if (!transfer) return 0;
    if (transfer->isDone) return transfer->error.empty() ? 1.0f : 0.0f;

    curl_off_t length = 0;
    curl_easy_getinfo(transfer->easy, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &length);
    const bool isLengthKnown = length > 0;
    if (!isLengthKnown) return 0;
    return std::min(1.0f, float(double(transfer->bytes.size()) / double(length)));
}

std::uint64_t WebRequest::ReceivedBytes() const { return transfer ? transfer->bytes.size() : 0; }

const std::string& WebRequest::Error() const {
    static const std::string none;
    return IsDone() ? transfer->error : none;
}

int WebRequest::Status() const { return IsDone() ? transfer->status : 0; }

const std::string* WebRequest::Bytes() const {
    return IsDone() && transfer->hasBytes ? &transfer->bytes : nullptr;
}

std::string WebRequest::TakeBytes() {
    if (!Bytes()) return {};
    return std::exchange(transfer->bytes, {});
}

const std::string* WebRequest::Header(std::string_view name) const {
    if (!IsDone()) return nullptr;
    for (const auto& [headerName, value] : transfer->replyHeaders) {
        const bool isEqual =
            headerName.size() == name.size() && strncasecmp(headerName.data(), name.data(), name.size()) == 0;
        if (isEqual) return &value;
    }
    return nullptr;
}

std::optional<std::int64_t> WebRequest::Date() const {
    const std::string* date = Header("Date");
    const std::time_t seconds = date ? curl_getdate(date->c_str(), nullptr) : -1;
    return seconds < 0 ? std::nullopt : std::optional<std::int64_t>(seconds);
}

void PollWebRequestsUntil(Clock::time_point end) { WebTransfers::Instance().PollUntil(end); }

bool WaitForWebRequests(int milliseconds) { return WebTransfers::Instance().Poll(milliseconds); }

void SetPlainHttpHosts(std::vector<std::string> hosts) { PlainHttpHosts() = std::move(hosts); }

}  // namespace engine
