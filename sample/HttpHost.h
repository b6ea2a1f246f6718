#pragma once
#include <functional>
#include <future>
#include <memory>
#include <string>

namespace httplib {
class Server;
}

namespace sample {

// A web server on the loopback address. It answers on threads of its own, and keeps its port when it is
// stopped and started again.
class HttpHost {
public:
    // `setup` tells every new server what it answers.
    explicit HttpHost(std::function<void(httplib::Server&)> setup);
    ~HttpHost();

    void Start();
    void Stop();
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(port); }

private:
    std::function<void(httplib::Server&)> setup;
    std::unique_ptr<httplib::Server> server;
    int port = 0;
    std::future<bool> listening;
};

}  // namespace sample
