/*
 * Runs real requests against small servers on the loopback address and checks their result, error
 * text, progress and retries. A server handles its requests on a thread of its own, while the test
 * thread creates a request and then drives it to its end by alternating between waiting for the
 * network and stepping a frame. Handlers therefore run at the same time as the test: whatever they
 * refer to must outlive the server, and a handler that blocks must be released before the server
 * is destroyed, because the destructor joins its thread.
 */
#include "engine/web/WebRequest.h"

#include <gtest/gtest.h>
#include <httplib.h>
#include <openssl/evp.h>
#include <openssl/x509.h>

#include <atomic>
#include <future>
#include <thread>

#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "tests/engine/web/OneReplyServer.h"

namespace {

using engine::WebRequest;
using std::chrono::steady_clock;

// A test server on a free port of the loopback address.
template <class Server>
struct Host {
    Server server;
    std::thread thread;
    int port = 0;

    // Passes its arguments on to the server's constructor: none for a plain server, or the
    // pointers to a certificate and its key for an SSLServer.
    template <class... Arguments>
    explicit Host(Arguments... arguments) : server(arguments...) {}
    // Stopping the server makes listen_after_bind() return, so that the join can end. If Start()
    // was never called, there is no thread, and joining it would throw.
    ~Host() {
        server.stop();
        if (thread.joinable()) thread.join();
    }

    // Binds on the calling thread, so the port is known before anyone asks for an address. It then
    // waits until the server is running, so that a test can neither send a request nor stop the
    // server too early.
    void Start() {
        server.set_keep_alive_max_count(1);  // an idle connection would delay the server's shutdown
        port = server.bind_to_any_port("127.0.0.1");
        thread = std::thread([this] { server.listen_after_bind(); });
        while (!server.is_running()) std::this_thread::yield();
    }
    std::string Address(const std::string& path, const std::string& host = "http://127.0.0.1") const {
        return host + ":" + std::to_string(port) + path;
    }
};

// Steps frames until the request is done. The limit of one minute of real time turns a request
// that hangs into a failed test. A failed ASSERT only leaves this function, so the caller still
// goes on to its own checks.
void Finish(WebRequest& request) {
    const auto end = steady_clock::now() + std::chrono::minutes(1);
    while (!request.IsDone() && steady_clock::now() < end) {
        engine::WaitForWebRequests(20);
        engine::StepFrame(engine::Time::frameLength);
    }
    ASSERT_TRUE(request.IsDone());
}

// Each test gets its own server with these routes, and tests may add more to it.
struct WebRequestTest : testing::Test {
    Host<httplib::Server> host;

    void SetUp() override {
        auto& server = host.server;
        // Returns the body of the request, and "SESSION/LENGTH" from its headers.
        server.Post("/echo", [](auto& request, auto& reply) {
            reply.set_header("X-Sent", request.get_header_value("X-Session") + "/" +
                                           request.get_header_value("Content-Length"));
            // One hour after the epoch, which Date() must report as 3600.
            reply.set_header("Date", "Thu, 01 Jan 1970 01:00:00 GMT");
            reply.set_content(request.body, "application/octet-stream");
        });
        server.Get("/empty", [](auto&, auto& reply) { reply.set_content("", "text/plain"); });
        server.Get("/none", [](auto&, auto& reply) { reply.status = 204; });
        // The digits in the path become the status. The body contains digits too, so that an error
        // text which took over part of the body would be noticed.
        server.Get(R"(/status/(\d+))", [](auto& request, auto& reply) {
            reply.status = std::stoi(request.matches[1]);
            reply.set_content("port 8500", "text/plain");
        });

        // The target comes from the parameter "to", and the status is httplib's default for
        // redirects, 302.
        auto redirect = [](auto& request, auto& reply) { reply.set_redirect(request.get_param_value("to")); };
        server.Get("/redirect", redirect);
        server.Post("/redirect", redirect);
        server.Get("/circle", [](auto&, auto& reply) { reply.set_redirect("/circle"); });
        host.Start();
    }
};

TEST_F(WebRequestTest, PostsBodyAndHeadersAndReadsTheReply) {
    // The length is given explicitly because the body starts with a zero byte, at which a plain C
    // string would end.
    const std::string body("\0\r\n\xff", 4);
    // The caller's length is wrong on purpose and written in lower case. It must be replaced by
    // the real one, 4, whatever the case of its name.
    auto request =
        WebRequest::Post(host.Address("/echo"), body, {{"X-Session", "abc"}, {"content-length", "999"}});
    EXPECT_FALSE(request.IsDone());
    Finish(request);

    EXPECT_EQ(request.Error(), "");
    EXPECT_EQ(request.Status(), 200);
    ASSERT_TRUE(request.Bytes());
    EXPECT_EQ(*request.Bytes(), body);
    ASSERT_TRUE(request.Header("x-SENT"));
    EXPECT_EQ(*request.Header("x-SENT"), "abc/4") << "the length must be that of the body";
    EXPECT_EQ(request.Header("X-Other"), nullptr);
    EXPECT_EQ(request.Date(), 3600);
    EXPECT_EQ(request.Progress(), 1);
}

TEST_F(WebRequestTest, CancellingARequestDoesntDisturbOthers) {
    // Keeps each body next to its request, so that the pairs stay together when elements of the
    // vector move. Growing the vector also moves requests that have already been created.
    struct Upload {
        std::string body;
        WebRequest request;
    };
    std::vector<Upload> uploads;
    for (int i = 0; i < 12; ++i) {
        // Each body repeats a different letter, from 'a' to 'l', so a reply that reached the wrong
        // request would be noticed.
        const std::string body(300000, char('a' + i));
        uploads.push_back(
            {body, WebRequest::Post(host.Address("/echo"), body, {{"Content-Type", "text/plain"}})});
    }
    engine::StepFrame(engine::Time::frameLength);

    uploads[3].request.Cancel();
    // The later elements move down by one, which leaves 11. The cancelled upload keeps index 3
    // because it comes before the erased one.
    uploads.erase(uploads.begin() + 5);  // destroying a request also cancels it
    for (std::size_t i = 0; i < uploads.size(); ++i) {
        if (i == 3) continue;
        auto& [body, request] = uploads[i];
        Finish(request);
        EXPECT_EQ(request.Error(), "") << i;
        // Compares with == inside EXPECT_TRUE, so that a failure doesn't print two texts of 300000
        // characters.
        EXPECT_TRUE(request.TakeBytes() == body) << i;
    }
    // A cancelled request never becomes done, which is why the loop must not pass it to Finish().
    EXPECT_FALSE(uploads[3].request.IsDone());
}

TEST_F(WebRequestTest, DistinguishesNoBodyFromAnEmptyOne) {
    auto empty = WebRequest::Get(host.Address("/empty"));
    auto none = WebRequest::Get(host.Address("/none"));
    Finish(empty);
    Finish(none);

    // An empty body gives a pointer to an empty string. A reply with status 204 has no body and
    // gives a null pointer, but it isn't an error either.
    ASSERT_TRUE(empty.Bytes());
    EXPECT_EQ(*empty.Bytes(), "");
    EXPECT_EQ(none.Error(), "");
    EXPECT_EQ(none.Bytes(), nullptr);
}

TEST_F(WebRequestTest, ErrorsBeginWithTheStatusAndContainNoOtherDigits) {
    int closedPort = 0;
    {
        // This host is destroyed at the end of the block, which frees its port. A connection to
        // that port is then refused.
        Host<httplib::Server> stoppedHost;
        stoppedHost.Start();
        closedPort = stoppedHost.port;
    }

    struct Case {
        std::string address, error;
    };
    // 599 has no standard phrase, so its text comes from its class, the 5xx errors. Port 99999 is
    // above the maximum of 65535, which makes the address malformed.
    const Case cases[] = {
        {host.Address("/status/500"), "500 Internal Server Error"},
        {host.Address("/status/404"), "404 Not Found"},
        {host.Address("/status/599"), "599 Server Error"},
        {"http://127.0.0.1:" + std::to_string(closedPort) + "/", "The host could not be reached"},
        {"http://127.0.0.1:99999/", "The address is malformed"},
        {"", "The address is malformed"},
        {"file:///etc/hostname", "The address is malformed"},
    };
    for (const auto& [address, error] : cases) {
        auto request = WebRequest::Get(address);
        // Even an address that is refused without any connection isn't reported as done right
        // away, but only once frames have run.
        EXPECT_FALSE(request.IsDone()) << address;
        Finish(request);
        EXPECT_EQ(request.Error(), error) << address;
    }
}

TEST_F(WebRequestTest, OnlyGetRequestsWithoutHeadersFollowRedirects) {
    const std::string address = host.Address("/redirect?to=/empty");
    auto bare = WebRequest::Get(address);
    auto withHeader = WebRequest::Get(address, {.headers = {{"X-Session", "secret"}}});
    auto post = WebRequest::Post(address, "secret");
    auto redirectLoop = WebRequest::Get(host.Address("/circle"));
    // The target lies in a range reserved for documentation. The request has to be refused for its
    // plain HTTP, which shows that the rule also applies to the target of a redirect.
    auto toPlainHttp = WebRequest::Get(host.Address("/redirect?to=http://192.0.2.1/"));
    for (auto* request : {&bare, &withHeader, &post, &redirectLoop, &toPlainHttp}) Finish(*request);

    EXPECT_EQ(bare.Error(), "");
    EXPECT_EQ(withHeader.Error(), "302 Found");
    EXPECT_EQ(post.Error(), "302 Found");
    // Following the circle ends at some point, and the redirect that is no longer followed becomes
    // the error.
    EXPECT_EQ(redirectLoop.Error(), "302 Found");
    EXPECT_EQ(toPlainHttp.Error(), "The host may only be reached over a secure connection");
}

TEST_F(WebRequestTest, PlainHttpNeedsLoopbackOrAnAllowedHost) {
    const std::string refused = "The host may only be reached over a secure connection";
    for (const char* address : {"http://192.0.2.1/", "http://127.0.0.1@192.0.2.1/",
                                "http://localhost.invalid/", "http://127.0.0.1.invalid/"}) {
        auto request = WebRequest::Get(address);
        Finish(request);
        EXPECT_EQ(request.Error(), refused) << address;
    }

    // Requests to 0.0.0.0 reach the test server. Plain HTTP must be allowed for them explicitly, because this
    // isn't a loopback address.
    const std::string anyAddress = host.Address("/empty", "http://0.0.0.0");
    // Permission is settled when a request is created. This one stays refused although the host is
    // allowed before the first frame runs, and "after" stays allowed although the list is emptied
    // again before it finishes.
    auto before = WebRequest::Get(anyAddress);
    auto trusted = WebRequest::Get(anyAddress, {.allowPlainHttp = true});
    engine::SetPlainHttpHosts({"0.0.0.0"});
    auto after = WebRequest::Get(anyAddress);
    engine::SetPlainHttpHosts({});
    for (auto* request : {&before, &trusted, &after}) Finish(*request);

    EXPECT_EQ(before.Error(), refused);
    EXPECT_EQ(trusted.Error(), "");
    EXPECT_EQ(after.Error(), "");
}

TEST_F(WebRequestTest, RejectsHeaderInjection) {
    // The line break would end the header early and turn the rest of the value into a second
    // header, X-Admin.
    auto request = WebRequest::Post(host.Address("/echo"), "", {{"X-Session", "a\r\nX-Admin: 1"}});
    Finish(request);
    EXPECT_EQ(request.Error(), "A header is malformed");
}

TEST_F(WebRequestTest, ReportsProgressAndTimesOut) {
    // The host sends a quarter of its reply, and then waits.
    std::atomic<bool> mayEnd = false;
    // Writes 250 of the 1000 announced bytes and then blocks the server's thread until mayEnd is
    // set. Returning false then ends the reply.
    auto sendQuarter = [&mayEnd](std::size_t, std::size_t, httplib::DataSink& sink) {
        if (!sink.write(std::string(250, 'x').data(), 250)) return false;
        while (!mayEnd) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return false;
    };
    Host<httplib::Server> slowHost;
    slowHost.server.Get("/", [&sendQuarter](auto&, auto& reply) {
        reply.set_content_provider(1000, "text/plain", sendQuarter);
    });
    slowHost.Start();

    // On a busy machine, the request may time out before any data arrives. The test then tries again with a
    // longer timeout.
    WebRequest request;
    // A new WebRequest has received nothing, so the loop runs at least once. The timeouts are 0.5,
    // 1, 2 seconds and so on.
    for (double seconds = 0.5; request.ReceivedBytes() == 0; seconds *= 2) {
        request = WebRequest::Get(slowHost.Address("/"), {.timeoutSeconds = seconds});
        while (request.ReceivedBytes() == 0 && !request.IsDone()) {
            engine::WaitForWebRequests(10);
            engine::StepFrame(engine::Time::frameLength);
        }
    }
    EXPECT_FLOAT_EQ(request.Progress(), 0.25f);

    Finish(request);
    // Must happen before slowHost is destroyed, since its destructor waits for the thread that
    // sendQuarter blocks.
    mayEnd = true;
    EXPECT_EQ(request.Error(), "The request timed out");
    // The 250 bytes that did arrive aren't offered as a result.
    EXPECT_EQ(request.Bytes(), nullptr);
}

TEST_F(WebRequestTest, ASilentHostCausesATimeout) {
    std::promise<void> end;
    Host<httplib::Server> silentHost;
    // Accepts the request but sends nothing until the promise is fulfilled. A future can be taken
    // from a promise only once, so this handler works for a single request.
    silentHost.server.Get("/", [&](auto&, auto&) { end.get_future().wait(); });
    silentHost.Start();

    auto request = WebRequest::Get(silentHost.Address("/"), {.idleTimeoutSeconds = 1});
    Finish(request);
    // Releases the handler. Otherwise the destructor of silentHost would wait for it forever.
    end.set_value();
    EXPECT_EQ(request.Error(), "The request timed out");
}

TEST_F(WebRequestTest, ATooLongReplyIsCutOff) {
    // Returns true as long as the client takes the data, so httplib keeps asking for more. After
    // 24 chunks 98304 bytes have been sent, and the 25th exceeds the limit of 100000.
    auto sendChunk = [](std::size_t, httplib::DataSink& sink) {
        return sink.write(std::string(4096, 'x').data(), 4096);
    };
    host.server.Get("/endless", [sendChunk](auto&, auto& reply) {
        reply.set_chunked_content_provider("text/plain", sendChunk);
    });

    auto request = WebRequest::Get(host.Address("/endless"), {.maxBytes = 100000});
    Finish(request);
    EXPECT_EQ(request.Error(), "The reply is too long");
    EXPECT_LE(request.ReceivedBytes(), 100000u);
    EXPECT_EQ(request.Bytes(), nullptr);
}

// If the host closes a reused connection, an idempotent request is retried on a new connection. A request
// that isn't idempotent always opens a new connection, so it is never sent twice.
TEST(WebRequest, ANonIdempotentRequestIsSentOnce) {
    OneReplyServer host("done");
    for (const bool isIdempotent : {true, false}) {
        // Leaves behind an open connection that has used up its one reply, so a request that
        // reuses it is received but not answered.
        auto previous = WebRequest::Get(host.Address() + "/before");
        Finish(previous);
        // Discards the requests to "/before". In the second round there may be two of them, if
        // that request was itself retried.
        host.TakeRequests();

        WebRequest order(host.Address() + "/order", {.body = "one", .isIdempotent = isIdempotent});
        Finish(order);
        EXPECT_EQ(order.Error(), "");
        // The idempotent order is received on the old connection and again on a new one. The other
        // is received only once, and both succeed in the end.
        const int timesSent = isIdempotent ? 2 : 1;
        EXPECT_EQ(host.TakeRequests(), std::vector<std::string>(timesSent, "POST /order"));
    }
}

// Creates a certificate whose issuer is its own subject and which is signed with its own key, so
// no known authority vouches for it. The two pointers own the OpenSSL objects.
struct SelfSignedCertificate {
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key{EVP_EC_gen("P-256"), EVP_PKEY_free};
    std::unique_ptr<X509, decltype(&X509_free)> certificate{X509_new(), X509_free};

    explicit SelfSignedCertificate(const char* host) {
        X509_set_version(certificate.get(), X509_VERSION_3);
        // Valid from a minute ago until an hour from now, so the dates can't be the reason for a
        // refusal.
        X509_gmtime_adj(X509_getm_notBefore(certificate.get()), -60);
        X509_gmtime_adj(X509_getm_notAfter(certificate.get()), 3600);
        // The name still belongs to the certificate and must not be freed here.
        auto* name = X509_get_subject_name(certificate.get());
        auto* hostBytes = reinterpret_cast<const unsigned char*>(host);
        X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, hostBytes, -1, -1, 0);
        X509_set_issuer_name(certificate.get(), name);
        X509_set_pubkey(certificate.get(), key.get());
        // Signing comes last because the signature covers all the fields set above.
        X509_sign(certificate.get(), key.get(), EVP_sha256());
    }
};

TEST(WebRequest, RejectsAnUntrustedCertificate) {
    SelfSignedCertificate selfSigned("localhost");
    Host<httplib::SSLServer> host(selfSigned.certificate.get(), selfSigned.key.get());
    bool hasReceivedRequest = false;
    host.server.Get("/", [&](auto&, auto&) { hasReceivedRequest = true; });
    host.Start();

    // Uses the name for which the certificate was issued, so that a differing name isn't what
    // causes the refusal.
    auto request = WebRequest::Get(host.Address("/", "https://localhost"));
    Finish(request);
    EXPECT_EQ(request.Error(), "The certificate of the host was refused");
    // The connection must fail during the handshake, before the request and its headers are sent.
    EXPECT_FALSE(hasReceivedRequest);
}

}  // namespace
