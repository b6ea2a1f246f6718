#pragma once
#include <chrono>
#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Asynchronous web requests. Any number of them can run at the same time. They make progress at the start of
// each frame, and never finish in the frame that sent them. For use on the main thread only.
namespace engine {

using WebHeaders = std::vector<std::pair<std::string, std::string>>;

struct WebRequestOptions {
    WebHeaders headers;
    std::optional<std::string> body;  // if set, even to "", the request is a POST; otherwise a GET
    int idleTimeoutSeconds = 60;      // the request fails after this time without a connection or new data
    double timeoutSeconds = 0;        // real-time limit for the whole request; 0: no limit
    std::size_t maxBytes = 64 << 20;  // maximum size of the reply; the request fails if it is larger
    bool allowPlainHttp = false;      // allows http://; use it only for addresses from a trusted source
    bool isIdempotent = false;        // true if the server may receive the request twice; see WebRequest
};

// A web request and its reply. Destroying or replacing the object cancels the transfer. Redirects are only
// followed for GET requests without headers; other redirects fail, so no secret is sent to another host.
//
// If the host closes a reused connection while a request is being sent, curl sends the request again. To
// prevent the host from processing it twice, a request with a body opens a new connection, unless
// isIdempotent is set.
class WebRequest {
public:
    WebRequest();  // creates an empty request, for which IsDone returns false
    static WebRequest Get(std::string_view address, WebRequestOptions options = {});
    static WebRequest Post(std::string_view address, std::string body, WebHeaders headers = {});
    explicit WebRequest(std::string_view address, WebRequestOptions options);
    ~WebRequest();
    WebRequest(WebRequest&&) noexcept;
    WebRequest& operator=(WebRequest&&) noexcept;

    explicit operator bool() const { return transfer != nullptr; }
    void Cancel();  // stops the transfer and makes this request empty

    bool IsDone() const;
    float Progress() const;  // fraction of the reply that has been received; 0 while its length is unknown
    std::uint64_t ReceivedBytes() const;

    // These functions only return results once the request is done. If the request has succeeded, the error
    // is empty. HTTP errors begin with the status ("500 Internal Server Error"); other errors, such as
    // timeouts, contain no digits.
    const std::string& Error() const;
    int Status() const;                // HTTP status; 0 if there was no reply
    const std::string* Bytes() const;  // null if the reply is incomplete or its status is 204 or 304
    std::string TakeBytes();           // moves the reply out, to avoid copying large replies
    // Returns the value of a header of the reply, or null if there is no such header. Names are
    // case-insensitive.
    const std::string* Header(std::string_view name) const;
    std::optional<std::int64_t> Date() const;  // "Date" header, in seconds since 1970

private:
    friend struct WebTransfers;
    struct Transfer;
    std::unique_ptr<Transfer> transfer;
};

// Processes web requests until the given time. The main loop calls this while it waits for the next frame, so
// transfers don't depend on the frame rate.
void PollWebRequestsUntil(std::chrono::steady_clock::time_point end);

// Waits until a request makes progress, but no longer than this many milliseconds of real time. Tests call
// this between frames, because their frames don't run in real time. Replies are available in the next frame.
// Returns true if requests are still running.
bool WaitForWebRequests(int milliseconds);

// Sets the hosts that may be reached over plain HTTP, in addition to the loopback address.
void SetPlainHttpHosts(std::vector<std::string> hosts);

}  // namespace engine
