#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/web/WebRequest.h"
#include "game/core/DateTime.h"
#include "game/core/Singleton.h"
#include "game/net/MessageResultCode.h"

namespace game {

// Sends HTTP requests to the game server and passes on the replies without interpreting them. Any number of
// requests can run at the same time. The only header that is stored is the hash of the master tables: it is
// part of every reply and is sent with the next request.
class NetworkManager : public Singleton<NetworkManager> {
public:
    // Receives the text of the reply, or nothing after an error. Returns true if it has handled the outcome.
    // Otherwise, a generic dialog informs the player.
    using FinishCallback =
        std::function<bool(const std::string& idnt, bool success, const std::optional<std::string>& html)>;

    struct ReqWork {
        std::string idnt;  // name of the request, for logs and simulated errors
        FinishCallback onFinish;
        std::string url;
        engine::WebHeaders headers;
        std::optional<std::string> postData;  // a GET request if absent
        std::string contentType = "application/x-www-form-urlencoded";
        bool isBinaryReceive = false;  // master data, stored in GameManager::MasterBinaryData
        bool isIdempotent = false;     // safe to repeat automatically, because the request changes nothing
        // Ignores a new hash of the master tables. If it were stored, the next foreground request would
        // succeed, and the player wouldn't learn that the tables are outdated.
        bool isInBackground = false;
    };
    static engine::RoutineHandle StartSend(ReqWork exchange);  // ends when the request has finished

    static bool IsProcess() { return ProcessCount > 0; }
    // Data of the request that finished last. The error is empty if it succeeded.
    static const std::string& LastError() { return lastError; }
    static double LastSeconds() { return lastSeconds; }             // from request to reply
    static std::optional<DateTime> LastDate() { return lastDate; }  // the reply's Date header

    // Debug options: simulate errors in requests whose name contains DebugForceErrorLimitIdnt.
    bool DebugForceErrorConnect = false;
    bool DebugForceErrorTimeout = false;
    MessageResultCode DebugForceErrorServer = MessageResultCode::Non;
    std::string DebugForceErrorLimitIdnt;
    bool IsForced(const std::string& idnt) const { return idnt.find(DebugForceErrorLimitIdnt) != idnt.npos; }

    void OnCreated() override;

private:
    engine::Routine Process(ReqWork exchange);
    engine::WebRequest Open(const ReqWork& exchange) const;
    static std::optional<std::string> ReadReply(engine::WebRequest& webRequest, const ReqWork& exchange);
    static void StoreMasterHash(const engine::WebRequest& webRequest);
    static void Finish(const ReqWork& exchange, const std::optional<std::string>& html);

    static inline int ProcessCount = 0;
    static inline std::string lastError;
    static inline double lastSeconds = 0;
    static inline std::optional<DateTime> lastDate;

    BOOST_DESCRIBE_CLASS(NetworkManager, (Singleton<NetworkManager>),
                         (DebugForceErrorConnect, DebugForceErrorTimeout, DebugForceErrorServer,
                          DebugForceErrorLimitIdnt),
                         (), ())
};

}  // namespace game
