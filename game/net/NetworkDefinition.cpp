/*
 * Chooses the current server, reads its host from the deployment settings and builds web page URLs
 * from it. It also turns the cause of a failed download into a result and a short error code. A
 * host that isn't configured travels as an empty string until MakeHomePageUrl throws.
 */
#include "game/net/NetworkDefinition.h"

#include <boost/json.hpp>

#include "game/core/DeploymentSettings.h"

namespace game {
namespace {

// Returns the host of a server from the deployment setting "apiHosts", or an empty string if it has none.
std::string ConfiguredHost(Server server) {
    const std::string setting = DeploymentSettings::GetString("apiHosts");
    if (setting.empty()) return "";

    // With an error code argument, parse doesn't throw. Malformed JSON yields a null value, so
    // if_object returns null and the host is empty.
    boost::json::error_code error;
    const boost::json::value parsed = boost::json::parse(setting, error);
    const boost::json::object* hosts = parsed.if_object();
    const boost::json::value* host = hosts ? hosts->if_contains(EnumName(server)) : nullptr;
    return host && host->is_string() ? std::string(host->get_string()) : "";
}

}  // namespace

std::span<const AttachedValues<Server>> GetAttachedValues(Server) {
    // Static, because the returned span refers to the array after the call. Non and LimitValue
    // have no entry.
    static constexpr AttachedValues<Server> values[] = {
        {Server::Development, NameAttribute("development"), IsKeyAttribute(true)},
        {Server::Qa, NameAttribute("qa"), IsKeyAttribute(true)},
        {Server::Staging, NameAttribute("staging"), IsKeyAttribute(true)},
        {Server::Development2, NameAttribute("development2"), IsKeyAttribute(true)},
        {Server::Staging2, NameAttribute("staging2"), IsKeyAttribute(true)},
        {Server::Qa2, NameAttribute("qa2"), IsKeyAttribute(true)},
        {Server::ProdQA, NameAttribute("本番用QA"), IsKeyAttribute(true)},
        {Server::Prod, NameAttribute("本番"), IsKeyAttribute(true)},
        {Server::KeshLocalhost, NameAttribute("kesh localhost"), IsKeyAttribute(true)},
        {Server::KeshDev, NameAttribute("kesh dev"), IsKeyAttribute(true)},
        {Server::KeshStaging, NameAttribute("kesh staging"), IsKeyAttribute(true)},
        {Server::KeshBd, NameAttribute("kesh bd"), IsKeyAttribute(true)},
        {Server::QVT_Production, NameAttribute("QVT_Production"), IsKeyAttribute(true)},
    };
    return values;
}

std::string PackageAttributeExtensions::GetHostName(Server server, GameRegion region) {
    // These two values mark no deployment, but loops over all enumerators pass them in.
    if (server == Server::Non || server == Server::LimitValue) return "";
    if (region == GameRegion::en) return "未定";
    return region == GameRegion::ja ? ConfiguredHost(server) : "";
}

Server NetworkDefinition::CurrentServer() {
    // Non means that nothing is selected. Other builds ignore SelectedServer even if ChangeServer
    // was called.
    return Debug::isDebugBuild && SelectedServer != Server::Non ? SelectedServer : DefaultServer;
}

bool NetworkDefinition::IsAbsoluteUrl(std::string_view add) {
    return add.starts_with("http:") || add.starts_with("https:");
}

std::string NetworkDefinition::WithScheme(std::string_view host) {
    const bool hasScheme = host.find("://") != std::string_view::npos;
    return std::string(hasScheme ? "" : DefaultUrlScheme) + std::string(host);
}

std::string NetworkDefinition::MakeHomePageUrl(std::string_view add) {
    // Returned before the host lookup, so absolute URLs work even if no host is configured.
    if (IsAbsoluteUrl(add)) return std::string(add);

    std::string host = WithScheme(PackageAttributeExtensions::GetHostName(CurrentServer(), GameRegion::ja));
    const std::size_t firstDot = host.find('.');
    if (firstDot == std::string::npos)
        throw std::runtime_error("MakeHomePageUrl fail e=MakeHomePageUrl wrong host=[" + host + "]");
    host.insert(firstDot, "-webview");
    return host + "/webview/" + std::string(add);
}

std::string NetworkDefinition::GetDlErrorCodeString(DownloadResultErrorCategory category, int errorCode) {
    static constexpr const char* prefixes[] = {"DGN", "DWS", "DRC"};
    // The prefixes must keep the order of the enumerators. A negative category becomes a huge
    // index, so one comparison covers both ends, and the code then has no prefix.
    const auto index = static_cast<std::size_t>(category);
    const std::string prefix = index < std::size(prefixes) ? prefixes[index] : "";
    // Pads to three digits: category WebExceptionStatus with 2 gives "DWS002".
    return prefix + Format("{0:D3}", errorCode);
}

// The number of a status is its last index in `statuses`.
int NetworkDefinition::ErrorNumberOfHttpStatus(int httpStatus) {
    // The position is the reported number, so adding, removing or sorting entries changes the
    // meaning of existing codes. The repeated entries count too: without them, 404 wouldn't be at
    // 26.
    static constexpr int statuses[] = {100, 101, 200, 201, 202, 203, 204, 205, 206, 300, 300, 301,
                                       301, 302, 302, 303, 303, 304, 305, 306, 307, 307, 400, 401,
                                       402, 403, 404, 405, 406, 407, 408, 409, 410, 411, 412, 413,
                                       414, 415, 416, 417, 500, 501, 502, 503, 504, 505};
    constexpr int unknownStatus = 999;
    // Searches backwards to find the last of equal entries: 302 is at 13 and 14 and returns 14.
    // The index is signed so that it can reach -1 and end the loop.
    for (int index = static_cast<int>(std::size(statuses)) - 1; index >= 0; --index)
        if (statuses[index] == httpStatus) return index;
    return unknownStatus;
}

void NetworkDefinition::SetWebExceptionErrorInfo(WebExceptionStatus status, int httpStatus,
                                                 DownloadResult& dlResult, std::string& dlErrorCodeStr) {
    using Category = DownloadResultErrorCategory;
    // The first recorded result wins. Callers must start with None, or neither output is set.
    if (dlResult != DownloadResult::None) return;

    // A cancelled request counts as a timeout in the result, but the error codes differ: "DWS006"
    // and "DWS014".
    const bool isTimeout =
        status == WebExceptionStatus::RequestCanceled || status == WebExceptionStatus::Timeout;
    dlResult = isTimeout ? DownloadResult::ErrorTimeout : DownloadResult::ErrorConnect;
    // Only ProtocolError uses the HTTP status; other causes use their own enumerator value.
    dlErrorCodeStr =
        status == WebExceptionStatus::ProtocolError
            ? GetDlErrorCodeString(Category::ResponceStatusCode, ErrorNumberOfHttpStatus(httpStatus))
            : GetDlErrorCodeString(Category::WebExceptionStatus, static_cast<int>(status));

    // The log keeps the raw status, which "DRC999" doesn't reveal.
    LogWarning("Download failed: ", dlErrorCodeStr, " Status Code : ", httpStatus);
}

}  // namespace game
