#pragma once
#include <boost/json/object.hpp>
#include <fstream>
#include <memory>
#include <mutex>
#include <set>
#include <string>

#include "sample/server/Behaviour.h"
#include "sample/server/Requests.h"
#include "sample/server/World.h"

namespace httplib {
struct Request;
struct Response;
}  // namespace httplib

namespace sample {

class HttpHost;

// The game server of the sample world: a peer that checks what it is asked, session and request hash before
// all, and answers from the state of its world.
class GameServer {
public:
    struct Settings {
        std::string requestKey;                // goes into the hash of every request
        std::string saveFile;                  // the world goes on from it; empty: begins anew
        std::string changeId, changePassword;  // move the sample club to any device
    };
    explicit GameServer(Settings settings);
    ~GameServer();

    void Start();
    void Stop();                  // connections are refused until it starts again
    std::string Address() const;  // "http://127.0.0.1:8501"

    bool IsNew() const { return world.IsNew(); }
    std::string StoreKey() const { return world.StoreKey(); }
    std::string SocialAccount() const { return world.SocialAccount(); }

    void SetAssetHost(std::string address) { assetHost = std::move(address); }

    std::string Command(const std::vector<std::string>& words);
    bool TakeRequest(const std::string& path);
    std::string TakeRequests();
    int CountRequests();
    std::string BelongingsOf(int userId);
    void RecordTo(const std::string& file);

private:
    void Handle(const httplib::Request& request, httplib::Response& response);
    void Answer(const std::string& path, const httplib::Request& request, httplib::Response& response,
                const Behaviour::Fault& fault);
    boost::json::object MakeReply(const std::string& path, const httplib::Request& request,
                                  const Behaviour::Fault& fault);
    void SendPage(const httplib::Request& request, httplib::Response& response);
    void SendMasterData(const httplib::Request& request, httplib::Response& response);
    bool HasRightHash(const httplib::Request& request) const;
    void Check(const std::string& path, const httplib::Request& request, const Requests::Answer& answer,
               const Caller& caller) const;
    void AddStartRequests();
    std::string BeginSeason(const std::vector<std::string>& words);  // the command
    void Record(const httplib::Request& request, const std::string& reply);

    Settings settings;
    std::string assetHost;
    std::unique_ptr<HttpHost> host;
    Behaviour behaviour;

    std::mutex mutex;  // for what follows
    World world;
    Requests requests;
    bool isMaintenance = false, isUpdateNeeded = false;
    int banLevel = 0;  // 1 and 2 warn, 3 and 4 keep everybody out

    std::mutex recordMutex;  // for what follows
    std::ofstream record;
    std::vector<std::string> unasked;  // paths seen and not yet asked about
    int seen = 0;                      // requests at all
};

}  // namespace sample
