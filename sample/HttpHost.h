#pragma once
#include <functional>
#include <future>
#include <memory>
#include <string>

namespace httplib {
class Server;
}

namespace sample {

// An HTTP server on the loopback address. Handles requests on its own threads. Keeps its port when it is
// stopped and started again.
class HttpHost {
public:
    // Start calls `setup`, which must register the request handlers.
    explicit HttpHost(std::function<void(httplib::Server&)> setup);
    ~HttpHost();

    void Start();
    void Stop();
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port); }

private:
    std::function<void(httplib::Server&)> setup;
    std::unique_ptr<httplib::Server> server;
    // A socket that keeps the port reserved. Otherwise, another program could get the port while the server
    // is stopped, and both would share it afterwards.
    int reservation;
    int port = 0;
    std::future<bool> listenResult;
};

}  // namespace sample
