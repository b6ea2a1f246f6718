#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/web/WebRequest.h"
#include "game/core/DateTime.h"
#include "game/core/Singleton.h"
#include "game/net/MessageResultCode.h"

namespace game {

// Sends HTTP requests to the game server and passes the replies to callbacks. Any number of requests can run
// at the same time. Also stores the hash of the master tables, which each reply contains in a header.
class NetworkManager : public Singleton<NetworkManager> {
public:
    // Receives the body of the reply, or nothing after an error. Returns false to open a generic error
    // dialog.
    using FinishCallback =
        std::function<bool(const std::string& idnt, bool success, const std::optional<std::string>& body)>;

    struct ReqWork {
        std::string idnt;  // name of the request class, for logs and simulated errors
        FinishCallback onFinish;
        std::string url;
        engine::WebHeaders headers;
        std::optional<std::string> postData;  // request body; if absent, a GET request is sent
        std::string contentType = "application/x-www-form-urlencoded";
        bool isBinaryReceive = false;  // if true, a binary reply is stored in GameManager::MasterBinaryData
        bool isIdempotent = false;     // true if the request can be repeated without side effects
        // If true, the hash of the master tables in the reply isn't stored. The next foreground request then
        // still sends the old hash, and the server reports that the tables on this device are outdated.
        bool isInBackground = false;
    };
    // The returned coroutine ends when the request has finished.
    static engine::RoutineHandle StartSend(ReqWork request);

    static bool IsProcess() { return ProcessCount > 0; }
    // Results of the request that finished last. LastError is empty if that request succeeded. LastServerDate
    // returns the Date header of the reply.
    static const std::string& LastError() { return lastError; }
    static double LastDurationSeconds() { return lastDurationSeconds; }
    static std::optional<DateTime> LastServerDate() { return lastServerDate; }

    // Debug options that simulate errors. They affect all requests whose name contains the text in
    // DebugForceErrorLimitIdnt.
    bool DebugForceErrorConnect = false;
    bool DebugForceErrorTimeout = false;
    MessageResultCode DebugForceErrorServer = MessageResultCode::Non;
    std::string DebugForceErrorLimitIdnt;
    bool IsErrorForced(const std::string& idnt) const {
        return idnt.find(DebugForceErrorLimitIdnt) != idnt.npos;
    }

    void OnCreated() override;

private:
    engine::Routine Process(ReqWork request);  // sends the request and waits for its reply
    engine::WebRequest OpenWebRequest(const ReqWork& request) const;
    static std::optional<std::string> ReadReply(engine::WebRequest& webRequest, const ReqWork& request);
    static void StoreLastResult(const engine::WebRequest& webRequest, const std::string& error,
                                double durationSeconds);
    static void StoreMasterHash(const engine::WebRequest& webRequest);
    static void Finish(const ReqWork& request, const std::optional<std::string>& body);

    static inline int ProcessCount = 0;
    static inline std::string lastError;
    static inline double lastDurationSeconds = 0;
    static inline std::optional<DateTime> lastServerDate;

    BOOST_DESCRIBE_CLASS(NetworkManager, (Singleton<NetworkManager>),
                         (DebugForceErrorConnect, DebugForceErrorTimeout, DebugForceErrorServer,
                          DebugForceErrorLimitIdnt),
                         (), ())
};

}  // namespace game
