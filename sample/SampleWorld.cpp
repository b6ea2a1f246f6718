#include "sample/SampleWorld.h"

#include <httplib.h>

#include <boost/json.hpp>
#include <fstream>
#include <mutex>
#include <set>
#include <thread>

namespace sample {

struct SampleWorld::Servers {
    httplib::Server game;
    int gamePort = 0;
    std::thread gameThread;

    std::mutex mutex;  // for what follows
    std::ofstream record;
    std::multiset<std::string> unasked;  // paths seen and not yet asked about
};

SampleWorld::SampleWorld() : servers(std::make_unique<Servers>()) {
    httplib::Server& game = servers->game;
    game.set_keep_alive_max_count(1);
    game.set_logger([this](const httplib::Request& request, const httplib::Response& reply) {
        std::lock_guard lock(servers->mutex);
        servers->unasked.insert(request.path);
        if (!servers->record) return;
        boost::json::object headers;
        for (const auto& [name, value] : request.headers) headers[name] = value;
        servers->record << boost::json::serialize(boost::json::object{{"address", request.target},
                                                                      {"headers", headers},
                                                                      {"body", request.body},
                                                                      {"reply", reply.body}})
                        << std::endl;
    });
    servers->gamePort = game.bind_to_any_port("127.0.0.1");
    servers->gameThread = std::thread([this] { servers->game.listen_after_bind(); });
    while (!game.is_running()) std::this_thread::yield();
}

SampleWorld::~SampleWorld() {
    servers->game.stop();
    servers->gameThread.join();
}

std::string SampleWorld::Settings() const { return "{}"; }

std::string SampleWorld::Command(const std::string& words) {
    return "the servers don't know \"" + words + "\"";
}

bool SampleWorld::TakeRequest(const std::string& path) {
    std::lock_guard lock(servers->mutex);
    bool isSeen = false;
    for (const std::string& seen : servers->unasked) isSeen |= seen.ends_with("/" + path);
    if (isSeen) servers->unasked.clear();
    return isSeen;
}

void SampleWorld::RecordTo(const std::string& file) {
    std::lock_guard lock(servers->mutex);
    servers->record = std::ofstream(file);
}

}  // namespace sample
