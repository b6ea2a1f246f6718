#include "game/net/NetworkManager.h"

#include <algorithm>
#include <chrono>

#include "engine/core/Register.h"
#include "engine/device/Device.h"
#include "game/core/DeploymentSettings.h"
#include "game/core/SaveDataUtility.h"
#include "game/net/ErrorDialog.h"
#include "game/net/NetworkDefinition.h"
#include "game/ui/screens/FatalError.h"
#include "game/ui/screens/GameManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

using Clock = std::chrono::steady_clock;

// Returns a URL without its query. The query contains the player's ID, which must not be logged.
std::string_view WithoutQuery(std::string_view url) { return url.substr(0, url.find('?')); }

// Returns the API hosts that don't support HTTPS. In the deployment settings, they start with "http://".
std::vector<std::string> PlainHttpHosts() {
    constexpr std::string_view plainScheme = "http://";
    std::vector<std::string> hosts;
    for (const EnumMember& server : EnumMembers<Server>()) {
        std::string host =
            PackageAttributeExtensions::GetHostName(static_cast<Server>(server.value), GameRegion::ja);
        if (!host.starts_with(plainScheme)) continue;

        const std::string nameAndPort = host.substr(plainScheme.size());
        hosts.push_back(nameAndPort.substr(0, nameAndPort.rfind(':')));
    }
    return hosts;
}

// Checks that a received hash of the master tables can be used as an HTTP header. Every later request sends
// the hash, so an invalid value would make all of them fail.
bool IsValidMasterHash(std::string_view text) {
    constexpr std::size_t maxLength = 128;
    return text.size() <= maxLength &&
           std::ranges::all_of(text, [](char c) { return c > ' ' && c < '\x7F'; });
}

// Waits until the request is done. Returns its error message, or an empty string if it has succeeded.
engine::Task<std::string> WaitForReply(const engine::WebRequest* webRequest, int timeoutSeconds) {
    const auto deadline = Clock::now() + std::chrono::seconds(timeoutSeconds);
    while (!webRequest->IsDone()) {
        if (Clock::now() >= deadline) co_return "CLIENT REQUEST TIMEOUT";
        co_await engine::NextFrame();
    }
    co_return webRequest->Error();
}

std::string ConnectionFailureText(const NetworkManager::ReqWork& request) {
    std::string text = "通信できませんでした。通信状態の良い場所でもう一度おこなってください。";
    if (Debug::isDebugBuild) text += "\n\nrequest=" + request.idnt + "\nerror=" + NetworkManager::LastError();
    return text;
}

// Returns the address of the game's web pages for the log, or the reason why there is none.
std::string WebPageUrl() {
    try {
        return NetworkDefinition::MakeHomePageUrl("");
    } catch (const std::exception& error) {
        return error.what();
    }
}

}  // namespace

void NetworkManager::OnCreated() {
    ProcessCount = 0;
    engine::SetPlainHttpHosts(PlainHttpHosts());
    Server server = NetworkDefinition::CurrentServer();
    NetworkDefinition::Log("server=", EnumName(server),
                           " host=", PackageAttributeExtensions::GetHostName(server, GameRegion::ja),
                           " api=", NetworkDefinition::ApiVersionUrl,
                           " clientType=", EnumName(NetworkDefinition::ClientType),
                           " clientVersion=", NetworkDefinition::ClientVersion, " webview=", WebPageUrl());
}

engine::RoutineHandle NetworkManager::StartSend(ReqWork request) {
    const auto& manager = Instance();
    return manager->StartRoutine(manager->Process(std::move(request)));
}

engine::Routine NetworkManager::Process(ReqWork request) {
    const std::string address(WithoutQuery(request.url));
    NetworkDefinition::Log("NetworkManager request idnt=", request.idnt, " url=[", address, "]");
    ++ProcessCount;

    const auto start = Clock::now();
    std::string error;
    engine::WebRequest webRequest;
    if (DebugForceErrorConnect && IsErrorForced(request.idnt)) {
        error = "DEBUG FORCE ERROR - CONNECT";
    } else {
        const bool isTimeoutForced = DebugForceErrorTimeout && IsErrorForced(request.idnt);
        webRequest = OpenWebRequest(request);
        error =
            co_await WaitForReply(&webRequest, isTimeoutForced ? 0 : NetworkDefinition::RequestTimeoutSec);
    }

    std::optional<std::string> body;
    if (error.empty()) {
        body = ReadReply(webRequest, request);
        if (!body) error = "NON RESPONSE";
    }

    const std::chrono::duration<double> duration = Clock::now() - start;
    StoreLastResult(webRequest, error, duration.count());
    if (error.empty()) {
        NetworkDefinition::Log("NetworkManager request success url=[", address, "]");
        // Don't store the new hash of the master tables after a background request. Otherwise, the server
        // wouldn't report to the next foreground request that the client's tables are outdated.
        if (!request.isInBackground) StoreMasterHash(webRequest);
    } else {
        NetworkDefinition::LogWarning("NetworkManager request fail url=[", address, "] error=[", error, "]");
    }

    webRequest.Cancel();  // after a timeout, the transfer is still in progress
    --ProcessCount;
    Finish(request, body);
}

engine::WebRequest NetworkManager::OpenWebRequest(const ReqWork& request) const {
    if (!request.postData) return engine::WebRequest::Get(request.url);

    engine::WebHeaders headers = request.headers;
    auto addDefaultHeader = [&](const char* name, std::string value) {
        const bool isPresent =
            std::ranges::any_of(headers, [&](const auto& header) { return header.first == name; });
        if (!isPresent) headers.emplace_back(name, std::move(value));
    };
    addDefaultHeader("User-Agent", engine::TheDevice().machine->ModelName());
    addDefaultHeader("Connection", "Keep-Alive");
    addDefaultHeader("Cache-Control", "no-cache");
    addDefaultHeader("Content-Type", request.contentType);
    return engine::WebRequest(
        request.url,
        {.headers = std::move(headers), .body = request.postData, .isIdempotent = request.isIdempotent});
}

// Returns the JSON text of a reply, or nothing if the reply has no body. If the body is binary master data,
// stores it in GameManager and returns a generated JSON text that reports success.
std::optional<std::string> NetworkManager::ReadReply(engine::WebRequest& webRequest, const ReqWork& request) {
    if (!webRequest.Bytes()) return std::nullopt;

    std::string bytes = webRequest.TakeBytes();
    // Errors are reported as JSON, even if the client has requested binary data.
    const bool isJson = !request.isBinaryReceive || bytes.starts_with('{');
    if (isJson) return bytes;

    GameManager::Instance()->MasterBinaryData.assign(bytes.begin(), bytes.end());
    return R"({"result_code":0,"time":")" + DateTime::UtcNow().ToString("yyyy-MM-dd HH:mm:ss") +
           R"(","master_data_hash":"dummy"})";
}

void NetworkManager::StoreLastResult(const engine::WebRequest& webRequest, const std::string& error,
                                     double durationSeconds) {
    lastError = error;
    lastDurationSeconds = durationSeconds;
    lastServerDate.reset();
    if (const auto date = webRequest.Date()) lastServerDate = DateTime::FromUnix(*date);
}

void NetworkManager::StoreMasterHash(const engine::WebRequest& webRequest) {
    const std::string* hash = webRequest.Header("HTTP_X_OXU_MASTERDATAVERSIONHASH");
    if (!hash || !IsValidMasterHash(*hash)) return;
    if (*hash == SaveDataUtility::GetString(SaveDataUtility::KeyMasterHash)) return;

    SaveDataUtility::Set(SaveDataUtility::KeyMasterHash, *hash);
    SaveDataUtility::SaveUserData();
}

// Passes the reply to the callback. Opens an error dialog if the callback rejects the reply, or if the
// request has failed and there is no callback.
void NetworkManager::Finish(const ReqWork& request, const std::optional<std::string>& body) {
    const bool success = lastError.empty();
    bool isHandled = false;
    try {
        isHandled = request.onFinish ? request.onFinish(request.idnt, success, body) : success;
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::NetworkManager_Callback, "idnt=" + request.idnt, &error);
    }
    if (isHandled) return;

    ErrorDialog dialog;
    dialog.text = success ? MessageResultCodeUtility::MakeEtcErrorMessage(
                                MessageResultCode::NetworkManagerError, request.idnt, "")
                          : ConnectionFailureText(request);
    dialog.first.textID = "COMMON_BUTTON_OK";
    Loading::Instance()->ForcedTermination(LoadType::Normal);
    dialog.Show();
}

REGISTER_COMPONENT(NetworkManager)

}  // namespace game
