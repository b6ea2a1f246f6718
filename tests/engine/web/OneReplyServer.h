#pragma once
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <map>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

// A test server that replies only to the first request of each connection. When the second request arrives,
// it closes the connection without a reply.
class OneReplyServer {
public:
    explicit OneReplyServer(std::string body) : body(std::move(body)) {
        sockaddr_in socketAddress{};
        socketAddress.sin_family = AF_INET;
        socketAddress.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof socketAddress;
        auto* genericAddress = reinterpret_cast<sockaddr*>(&socketAddress);
        if (bind(listener, genericAddress, size) || listen(listener, 8) ||
            getsockname(listener, genericAddress, &size))
            std::abort();
        address = "http://127.0.0.1:" + std::to_string(ntohs(socketAddress.sin_port));
        thread = std::thread([this] { Serve(); });
    }
    ~OneReplyServer() {
        shutdown(listener, SHUT_RDWR);
        thread.join();
    }

    const std::string& Address() const { return address; }

    // Returns the method and path of each request since the last call, for example "POST /order".
    std::vector<std::string> TakeRequests() {
        std::lock_guard lock(mutex);
        return std::exchange(requests, {});
    }

private:
    void Serve() {
        // For each open socket, whether the server has already replied on it.
        std::map<int, bool> connections{{listener, false}};
        for (bool isOpen = true; isOpen;) {
            std::vector<pollfd> sockets;
            for (const auto& [connection, hasReplied] : connections)
                sockets.push_back({connection, POLLIN, 0});
            poll(sockets.data(), sockets.size(), -1);
            for (const pollfd& ready : sockets) {
                if (!ready.revents) continue;
                if (ready.fd != listener) {
                    if (!Answer(ready.fd, std::exchange(connections[ready.fd], true))) {
                        connections.erase(ready.fd);
                        close(ready.fd);
                    }
                } else if (const int connection = accept(listener, nullptr, nullptr); connection >= 0) {
                    connections[connection] = false;
                } else {
                    isOpen = false;
                }
            }
        }
        for (const auto& [connection, hasReplied] : connections) close(connection);
    }

    bool Answer(int connection, bool hasReplied) {
        char text[8192];
        const auto length = recv(connection, text, sizeof text, 0);
        if (length <= 0) return false;
        std::string head(text, length);
        {
            std::lock_guard lock(mutex);
            requests.push_back(head.substr(0, head.find_first_of(" ?", head.find('/'))));
        }
        if (hasReplied) return false;
        const std::string reply =
            "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
        return send(connection, reply.data(), reply.size(), 0) > 0;
    }

    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    const std::string body;
    std::string address;
    std::mutex mutex;
    std::vector<std::string> requests;
    std::thread thread;
};
