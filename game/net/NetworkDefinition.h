#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "game/core/EnumAttribute.h"
#include "game/core/GameDefinition.h"

namespace game {

// Deployments of the game server. The deployment setting "apiHosts" contains the host of each one. Hosts that
// don't support HTTPS start with "http://".
enum class Server {
    Non = -1,
    Development = 0,
    Qa = 1,
    Staging = 2,
    Development2 = 3,
    Staging2 = 4,
    Qa2 = 5,
    ProdQA = 6,
    Prod = 7,
    KeshLocalhost = 101,
    KeshDev = 102,
    KeshStaging = 103,
    KeshBd = 104,
    QVT_Production = 108,
    LimitValue = 109
};
BOOST_DESCRIBE_ENUM(Server, Non, Development, Qa, Staging, Development2, Staging2, Qa2, ProdQA, Prod,
                    KeshLocalhost, KeshDev, KeshStaging, KeshBd, QVT_Production, LimitValue)

// Display names of the servers, for the developer tools.
std::span<const AttachedValues<Server>> GetAttachedValues(Server);

namespace PackageAttributeExtensions {

// Returns the API host of a server, or an empty string if none is configured. Only the region `ja` has
// servers. For the region `en`, returns "未定" (undecided).
std::string GetHostName(Server server, GameRegion region);

template <class E>
bool IsKey(E enumValue) {
    return BoolValueAttributeBase::Get<IsKeyAttribute>(enumValue, true);
}

}  // namespace PackageAttributeExtensions

// Constants for the connection to the game server.
struct NetworkDefinition {
    static constexpr int RequestTimeoutSec = 60;
    static constexpr std::string_view DefaultUrlScheme = "https://";
    static constexpr std::string_view ApiVersionUrl = "api";
    static constexpr game::ClientType ClientType = game::ClientType::Now;
    static constexpr const char* ClientVersion = BuildDefine::RevisionNumber;
    static constexpr int ClientVersionCode = BuildDefine::RevisionNumberCode;

    // The current server. Only debug builds can select a server other than the default.
    static constexpr Server DefaultServer = Server::QVT_Production;
    static inline Server SelectedServer = Server::Non;
    static Server CurrentServer();
    static void ChangeServer(Server server) { SelectedServer = server; }

    static bool IsAbsoluteUrl(std::string_view add);
    static std::string WithScheme(std::string_view host);  // adds "https://" if the host has no scheme
    // Returns the URL of a web page of the game. `add` is its path or its absolute URL. If the API host is
    // "game.example.com", the host for web pages is "game-webview.example.com".
    static std::string MakeHomePageUrl(std::string_view add);

    // The result of a download. A failed download also has a short error code, such as "DWS014", which
    // players can report to support.
    enum class DownloadResult {
        Success = 0,
        ErrorFail = 1,
        ErrorConnect = 2,
        ErrorTimeout = 3,
        ErrorDiskfull = 4,
        ErrorCRC = 5,
        ErrorCancelled = 6,
        None = 7
    };
    enum class DownloadResultErrorCategory { General = 0, WebExceptionStatus = 1, ResponceStatusCode = 2 };
    static std::string GetDlErrorCodeString(DownloadResultErrorCategory category, int errorCode);
    // Returns the number that stands for an HTTP status in a download error code, or 999 if the status is
    // unknown. For example, status 404 has the number 26 and the error code "DRC026".
    static int ErrorNumberOfHttpStatus(int httpStatus);

    // Cause of a failed download: no connection, cancelled by the client, HTTP error status, timeout.
    enum class WebExceptionStatus {
        ConnectFailure = 2,
        RequestCanceled = 6,
        ProtocolError = 7,
        Timeout = 14
    };
    // Sets the result and the error code of a failed download, unless they have been set before.
    static void SetWebExceptionErrorInfo(WebExceptionStatus status, int httpStatus, DownloadResult& dlResult,
                                         std::string& dlErrorCodeStr);

    template <class... Parts>
    static void Log(const Parts&... parts) {
        Debug::Log("<color=teal>", parts..., "</color>");
    }
    template <class... Parts>
    static void LogWarning(const Parts&... parts) {
        Debug::LogWarning("<color=teal>", parts..., "</color>");
    }
    template <class... Parts>
    static void LogError(const Parts&... parts) {
        Debug::LogError("<color=teal>", parts..., "</color>");
    }
};

}  // namespace game
