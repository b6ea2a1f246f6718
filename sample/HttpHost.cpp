#include "sample/HttpHost.h"

#include <httplib.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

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

}  // namespace

HttpHost::HttpHost(std::function<void(httplib::Server&)> setup)
    : setup(std::move(setup)), reservation(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    constexpr int isShared = 1;  // httplib::Server uses the same option, so it can also bind to the port
    setsockopt(reservation, SOL_SOCKET, SO_REUSEPORT, &isShared, sizeof(isShared));
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {.s_addr = htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    auto* const genericAddress = reinterpret_cast<sockaddr*>(&address);
    if (bind(reservation, genericAddress, size) != 0 || getsockname(reservation, genericAddress, &size) != 0)
        throw std::runtime_error("there is no free port");
    port = ntohs(address.sin_port);
}

HttpHost::~HttpHost() {
    Stop();
    close(reservation);
}

void HttpHost::Start() {
    if (server) return;

    auto newServer = std::make_unique<httplib::Server>();
    newServer->set_keep_alive_max_count(1);  // otherwise Stop() would wait for idle connections
    newServer->set_pre_routing_handler(RejectForeignHosts);
    setup(*newServer);
    if (!newServer->bind_to_port(loopbackAddress, port))
        throw std::runtime_error("port " + std::to_string(port) + " is already in use");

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
