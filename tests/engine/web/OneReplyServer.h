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
        for (bool isOpen = true; isOpen;) {
            std::vector<pollfd> sockets{{listener, POLLIN, 0}};
            for (const auto& [connection, hasReplied] : connections)
                sockets.push_back({connection, POLLIN, 0});
            poll(sockets.data(), sockets.size(), -1);

            for (const pollfd& ready : sockets) {
                if (!ready.revents) continue;
                if (ready.fd == listener)
                    isOpen = Accept();
                else if (!Answer(ready.fd))
                    Close(ready.fd);
            }
        }
        while (!connections.empty()) Close(connections.begin()->first);
        close(listener);
    }

    // Accepts a new connection. Returns false if the server has been shut down.
    bool Accept() {
        const int connection = accept(listener, nullptr, nullptr);
        if (connection < 0) return false;
        connections[connection] = false;
        return true;
    }

    void Close(int connection) {
        connections.erase(connection);
        close(connection);
    }

    // Receives a request and replies if it is the first one. Returns false if the connection must be closed.
    bool Answer(int connection) {
        char text[8192];
        const auto length = recv(connection, text, sizeof text, 0);
        if (length <= 0) return false;
        const std::string head(text, length);
        const std::string methodAndPath = head.substr(0, head.find_first_of(" ?", head.find('/')));
        {
            std::lock_guard lock(mutex);
            requests.push_back(methodAndPath);
        }

        const bool hasReplied = std::exchange(connections[connection], true);
        if (hasReplied) return false;
        const std::string reply =
            "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body;
        return send(connection, reply.data(), reply.size(), 0) > 0;
    }

    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    const std::string body;
    std::string address;
    std::map<int, bool> connections;  // whether the server has already replied on each open connection
    std::mutex mutex;
    std::vector<std::string> requests;
    std::thread thread;
};
