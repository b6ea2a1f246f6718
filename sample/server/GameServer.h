#pragma once
#include <boost/json/object.hpp>
#include <fstream>
#include <memory>
#include <mutex>
#include <set>
#include <string>

#include "sample/server/FaultInjector.h"
#include "sample/server/RequestRouter.h"
#include "sample/server/World.h"

namespace httplib {
struct Request;
struct Response;
class Server;
}  // namespace httplib

namespace sample {

class HttpHost;

// The game server of the sample world. It checks the session and the hash of each request, and replies
// according to the state of the world.
class GameServer {
public:
    struct Settings {
        std::string requestKey;  // secret key for the hash that signs each request
        std::string saveFile;    // file to store the world in; empty: the world isn't saved
        // Transfer id and password of the sample club. Each device on which they are entered gets its own
        // copy of the club.
        std::string changeId, changePassword;
    };
    explicit GameServer(Settings serverSettings);
    ~GameServer();

    void Start();
    void Stop();                  // refuses connections until the next Start()
    std::string Address() const;  // for example "http://127.0.0.1:8501"

    bool IsNew() const { return world.IsNew(); }
    std::string StoreKey() const { return world.StoreKey(); }
    std::string SocialAccount() const { return world.SocialAccount(); }

    void SetAssetHost(std::string address) { assetHost = std::move(address); }

    // The following functions are described in sample/SampleWorld.h.
    std::string Command(const std::vector<std::string>& words);
    bool ClearRequestsIfReceived(const std::string& path);
    std::string TakeRequests();
    int CountRequests();
    std::string InventoryOf(int userId);
    void RecordTo(const std::string& file);

private:
    void AddHttpHandlers(httplib::Server& server);
    void Handle(const httplib::Request& request, httplib::Response& response);
    void Respond(const std::string& path, const httplib::Request& request, httplib::Response& response,
                 const FaultInjector::Fault& fault);
    boost::json::object MakeReply(const std::string& path, const httplib::Request& request,
                                  const FaultInjector::Fault& fault);
    boost::json::object CallHandler(const std::string& path, const httplib::Request& request, Caller& caller);
    void SendNewsPage(const httplib::Request& request, httplib::Response& response);
    void SendMasterData(const httplib::Request& request, httplib::Response& response);
    bool HasValidHash(const httplib::Request& request) const;
    void CheckRequest(const std::string& path, const httplib::Request& request,
                      const RequestRouter::Handler& handler, const Caller& caller) const;
    void AddStartRequests();
    std::string SetBanLevel(const std::vector<std::string>& words);  // runs the command "ban"
    void Record(const httplib::Request& request, const httplib::Response& response);

    Settings settings;
    std::string assetHost;
    std::unique_ptr<HttpHost> host;
    FaultInjector faultInjector;

    std::mutex mutex;  // guards all fields from `world` to `banLevel`
    World world;
    RequestRouter requests;
    bool isInMaintenance = false, isUpdateNeeded = false;
    int banLevel = 0;  // 0: no ban; 1 and 2: warning at login; 3 and 4: requests are refused

    std::mutex recordMutex;  // guards the following fields
    std::ofstream recordFile;
    std::vector<std::string> newPaths;  // of the requests received since this list was last cleared
    int requestCount = 0;               // requests received since the server started
};

}  // namespace sample
