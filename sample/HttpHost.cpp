#include "sample/HttpHost.h"

#include <httplib.h>

#include <stdexcept>

namespace sample {

HttpHost::HttpHost(std::function<void(httplib::Server&)> setup) : setup(std::move(setup)) {}
HttpHost::~HttpHost() { Stop(); }

void HttpHost::Start() {
    if (server) return;
    server = std::make_unique<httplib::Server>();
    server->set_keep_alive_max_count(1);  // else stopping waits for idle connections
    setup(*server);
    if (port == 0)
        port = server->bind_to_any_port("127.0.0.1");
    else if (!server->bind_to_port("127.0.0.1", port))
        throw std::runtime_error("port " + std::to_string(port) + " is taken");
    thread = std::thread([this] { server->listen_after_bind(); });  // requests can come already
}

void HttpHost::Stop() {
    if (!server) return;
    while (!server->is_running()) std::this_thread::yield();  // one that hasn't begun can't be stopped
    server->stop();
    thread.join();
    server.reset();
}

}  // namespace sample
