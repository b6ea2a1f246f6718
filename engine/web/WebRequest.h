#pragma once
#include <chrono>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Web requests: any number at once, none blocks a frame. They move on at the start of every frame, and none
// is done in the frame that sent it. Main thread only.
namespace engine {

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

struct WebRequestOptions {
    WebHeaders headers;
    std::optional<std::string> body;   // POST when present, also when empty; GET otherwise
    int silentSeconds = 60;            // so long without a byte, or a connection, ends it
    double timeoutSeconds = 0;         // real time from the start to the last byte; 0: while bytes come
    std::size_t mostBytes = 64 << 20;  // of the reply; a longer one is an error
    bool allowPlainHttp = false;       // for hosts that a trusted peer named with http://
    bool mayRepeat = false;            // the host may get the body twice: see below
};

// One request and its reply. Destroying or replacing it drops the transfer. Redirects are followed for a bare
// GET only; with headers or a body they are an error, so that nothing secret goes to another host.
//
// A connection that has served before may end as the next request comes. Nobody knows then whether the host
// has carried that out, and it is sent again. A body that may come only once has a new connection, which
// takes some time to open.
class WebRequest {
public:
    WebRequest();  // empty: never done
    static WebRequest Get(std::string_view address, WebRequestOptions options = {});
    static WebRequest Post(std::string_view address, std::string body, WebHeaders headers = {});
    explicit WebRequest(std::string_view address, WebRequestOptions options);
    ~WebRequest();
    WebRequest(WebRequest&&) noexcept;
    WebRequest& operator=(WebRequest&&) noexcept;

    explicit operator bool() const { return transfer != nullptr; }
    void Cancel();  // empty again; nothing more is received

    bool IsDone() const;
    float Progress() const;  // share of the reply received, 0 to 1; 0 while its length is unknown
    std::uint64_t ReceivedBytes() const;

    // Once done. The error is empty after a success; it begins with the HTTP status when the server refused
    // ("500 Internal Server Error") and otherwise holds no digits.
    const std::string& Error() const;
    int Status() const;                                      // 0 when no reply came
    const std::string* Bytes() const;                        // null: the reply had no body at all
    std::string TakeBytes();                                 // moves them out, for large replies
    const std::string* Header(std::string_view name) const;  // letter case ignored; null when absent
    std::optional<std::int64_t> Date() const;  // of the reply by the host, in seconds since 1970

private:
    friend struct WebTransfers;
    struct Transfer;
    std::unique_ptr<Transfer> transfer;
};

// The pause between two frames: requests go on meanwhile, so that they take no longer than the network needs.
void WorkOnWebRequestsUntil(std::chrono::steady_clock::time_point end);

// Sleeps until something happened to a request or that many real milliseconds passed: for tests and tours,
// whose frames take no time. The replies are there in the next frame.
void WaitForWebRequests(int milliseconds);

// Host names that may be reached with plain http, beside the loopback address.
void SetPlainHttpHosts(std::vector<std::string> hosts);

}  // namespace engine
