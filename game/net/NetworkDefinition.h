#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "game/core/EnumAttribute.h"
#include "game/core/GameDefinition.h"

namespace game {

// The places where a game server runs. Their addresses are deployment settings: "apiHosts" names one for
// each, "http://…" only where nothing better is spoken.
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

std::span<const AttachedValues<Server>> GetAttachedValues(Server);  // display names, in the developer tools

namespace PackageAttributeExtensions {

// Empty when there is none. Only the region ja has servers.
std::string GetHostName(Server server, GameRegion region);

template <class E>
bool IsKey(E enumValue) {
    return BoolValueAttributeBase::Get<IsKeyAttribute>(enumValue, true);
}

}  // namespace PackageAttributeExtensions

// Fixed settings of the connection to the game server.
struct NetworkDefinition {
    static constexpr int RequestTimeoutSec = 60;
    static constexpr std::string_view DefaultUrlScheme = "https://";
    static constexpr std::string_view ApiVersionUrl = "api";
    static constexpr game::ClientType ClientType = game::ClientType::Now;
    static constexpr const char* ClientVersion = BuildDefine::RevisionNumber;
    static constexpr int ClientVersionCode = BuildDefine::RevisionNumberCode;

    // The server in use. Only debug builds may choose another one than the default.
    static constexpr Server DefaultServer = Server::QVT_Production;
    static inline Server SelectedServer = Server::Non;
    static Server CurrentServer();
    static void ChangeServer(Server server) { SelectedServer = server; }

    static bool IsAbsoluteUrl(std::string_view add);
    static std::string WithScheme(std::string_view host);
    // The address of a web page: its host is the API host with "-webview" after the first label.
    static std::string MakeHomePageUrl(std::string_view add);

    // Why a download failed, as a short code that players can tell support.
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
    // The place of an HTTP status in the fixed list behind the codes; 999 when it isn't there.
    static int ConvertHttpStatus(int status);

    // How a download failed: without a connection, by the client's own end, with an HTTP status, too late.
    enum class WebExceptionStatus {
        ConnectFailure = 2,
        RequestCanceled = 6,
        ProtocolError = 7,
        Timeout = 14
    };
    // Gives the result and its code, unless an earlier error has done so.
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
