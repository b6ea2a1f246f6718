#include "sample/HttpHost.h"

#include <httplib.h>

#include <chrono>
#include <stdexcept>
#include <thread>

namespace sample {
namespace {

constexpr const char* loopbackAddress = "127.0.0.1";

// Rejects requests with a foreign Host header. Otherwise a web page could access this server through a host
// name that resolves to 127.0.0.1.
httplib::Server::HandlerResponse RejectForeignHosts(const httplib::Request& request,
                                                    httplib::Response& response) {
    using enum httplib::Server::HandlerResponse;
    if (request.get_header_value("Host").starts_with("127.0.0.1:")) return Unhandled;

    response.status = 403;
    return Handled;
}

// Binds the server to a port and returns the port. If `port` is 0, chooses any free one.
int BindToPort(httplib::Server& server, int port) {
    if (port == 0) return server.bind_to_any_port(loopbackAddress);
    if (!server.bind_to_port(loopbackAddress, port))
        throw std::runtime_error("port " + std::to_string(port) + " is already in use");
    return port;
}

}  // namespace

HttpHost::HttpHost(std::function<void(httplib::Server&)> setup) : setup(std::move(setup)) {}
HttpHost::~HttpHost() { Stop(); }

void HttpHost::Start() {
    if (server) return;

    auto newServer = std::make_unique<httplib::Server>();
    newServer->set_keep_alive_max_count(1);  // otherwise Stop() would wait for idle connections
    newServer->set_pre_routing_handler(RejectForeignHosts);
    setup(*newServer);
    port = BindToPort(*newServer, port);

    // No need to wait until the thread runs: clients can connect as soon as the port is bound.
    listenResult =
        std::async(std::launch::async, [host = newServer.get()] { return host->listen_after_bind(); });
    server = std::move(newServer);
}

void HttpHost::Stop() {
    if (!server) return;

    // httplib::Server::stop() has no effect before the server is running, so wait for that. If the server
    // fails to start, `listenResult` becomes ready instead.
    auto hasFailed = [this] {
        return listenResult.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    };
    while (!server->is_running() && !hasFailed()) std::this_thread::yield();

    server->stop();
    listenResult.wait();
    server.reset();
}

}  // namespace sample
