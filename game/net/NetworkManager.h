#pragma once
#include <functional>
#include <optional>
#include <string>

#include "engine/web/WebRequest.h"
#include "game/core/DateTime.h"
#include "game/core/Singleton.h"
#include "game/net/MessageResultCode.h"

namespace game {

// Carries requests to the game server and their replies back, any number at once. Knows nothing of what they
// mean; the master tables' version that comes with every reply is kept for the next request.
class NetworkManager : public Singleton<NetworkManager> {
public:
    // Gets the reply's text, or none after an error. True: the outcome has been dealt with. Otherwise a plain
    // message tells the player.
    using FinishCallback =
        std::function<bool(const std::string& idnt, bool success, const std::optional<std::string>& html)>;

    struct ReqWork {
        std::string idnt;  // whose request it is, for logs and forced errors
        FinishCallback onFinish;
        std::string url;
        engine::WebHeaders headers;
        std::optional<std::string> postData;  // without one it is fetched, not posted
        std::string contentType = "application/x-www-form-urlencoded";
        bool isBinaryReceive = false;  // master data, kept by GameManager::MasterBinaryData
        bool mayRepeat = false;        // it changes nothing: no harm when the server gets it twice
        bool isInBackground = false;   // nobody may hear that the tables are outdated
    };
    static engine::RoutineHandle StartSend(ReqWork exchange);  // ends with the exchange

    static bool IsProcess() { return ProcessCount > 0; }
    // Of the exchange that finished last; empty after a success.
    static const std::string& LastError() { return lastError; }
    static double LastSeconds() { return lastSeconds; }             // from the sending to the reply
    static std::optional<DateTime> LastDate() { return lastDate; }  // that the host gave the reply

    // Developers force errors of requests whose name contains DebugForceErrorLimitIdnt.
    bool DebugForceErrorConnect = false;
    bool DebugForceErrorTimeout = false;
    MessageResultCode DebugForceErrorServer = MessageResultCode::Non;
    std::string DebugForceErrorLimitIdnt;
    bool IsForced(const std::string& idnt) const { return idnt.find(DebugForceErrorLimitIdnt) != idnt.npos; }

    void OnCreated() override;

private:
    engine::Routine Process(ReqWork exchange);
    engine::WebRequest Open(const ReqWork& exchange) const;
    static std::optional<std::string> ReadReply(engine::WebRequest& www, const ReqWork& exchange);
    static void KeepMasterHash(const engine::WebRequest& www);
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
