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

// The part of an address that tells which request it is: the query names the player.
std::string_view WithoutQuery(std::string_view url) { return url.substr(0, url.find('?')); }

// Servers that the settings name with http:// speak nothing better.
std::vector<std::string> PlainHttpHosts() {
    constexpr std::string_view plain = "http://";
    std::vector<std::string> hosts;
    for (const EnumMember& server : EnumMembers<Server>()) {
        std::string host =
            PackageAttributeExtensions::GetHostName(static_cast<Server>(server.value), GameRegion::ja);
        if (!host.starts_with(plain)) continue;
        std::string name = host.substr(plain.size());
        hosts.push_back(name.substr(0, name.rfind(':')));
    }
    return hosts;
}

// It goes with every later request, so that a damaged one would spoil them all.
bool IsMasterHash(std::string_view text) {
    constexpr std::size_t longest = 128;
    return text.size() <= longest && std::ranges::all_of(text, [](char c) { return c > ' ' && c < '\x7F'; });
}

std::string WebPages() {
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
                           " clientVersion=", NetworkDefinition::ClientVersion, " webview=", WebPages());
}

engine::RoutineHandle NetworkManager::StartSend(ReqWork exchange) {
    const auto& manager = Instance();
    return manager->StartRoutine(manager->Process(std::move(exchange)));
}

engine::Routine NetworkManager::Process(ReqWork exchange) {
    using Clock = std::chrono::steady_clock;
    std::string address(WithoutQuery(exchange.url));
    NetworkDefinition::Log("NetworkManager request idnt=", exchange.idnt, " url=[", address, "]");
    ++ProcessCount;
    std::string error;
    std::optional<std::string> html;
    engine::WebRequest www;
    if (DebugForceErrorConnect && IsForced(exchange.idnt))
        error = "DEBUG FORCE ERROR - CONNECT";
    else
        www = Open(exchange);

    bool isForcedTimeout = DebugForceErrorTimeout && IsForced(exchange.idnt);
    const auto start = Clock::now();
    auto limit = start + std::chrono::seconds(isForcedTimeout ? 0 : NetworkDefinition::RequestTimeoutSec);
    while (error.empty() && !www.IsDone()) {
        if (Clock::now() >= limit)
            error = "CLIENT REQUEST TIMEOUT";
        else
            co_await engine::NextFrame();
    }
    if (error.empty()) error = www.Error();
    if (error.empty()) {
        html = ReadReply(www, exchange);
        if (!html) error = "NON RESPONSE";
    }
    lastError = error;
    lastSeconds = std::chrono::duration<double>(Clock::now() - start).count();
    const auto date = www.Date();
    lastDate = date ? std::optional(DateTime::FromUnix(*date)) : std::nullopt;
    if (error.empty()) {
        NetworkDefinition::Log("NetworkManager request success url=[", address, "]");
        if (!exchange.isInBackground) KeepMasterHash(www);  // else the next request tells what it means
    } else {
        NetworkDefinition::LogWarning("NetworkManager request fail url=[", address, "] error=[", error, "]");
    }
    www.Cancel();
    --ProcessCount;
    Finish(exchange, html);
}

engine::WebRequest NetworkManager::Open(const ReqWork& exchange) const {
    if (!exchange.postData) return engine::WebRequest::Get(exchange.url);
    engine::WebHeaders headers = exchange.headers;
    auto addMissing = [&](const char* name, std::string value) {
        for (const auto& header : headers)
            if (header.first == name) return;
        headers.emplace_back(name, std::move(value));
    };
    addMissing("User-Agent", engine::TheDevice().machine->ModelName());
    addMissing("Connection", "Keep-Alive");
    addMissing("Cache-Control", "no-cache");
    addMissing("Content-Type", exchange.contentType);
    return engine::WebRequest(
        exchange.url,
        {.headers = std::move(headers), .body = exchange.postData, .mayRepeat = exchange.mayRepeat});
}

// None when the reply had no body at all. Master data is put aside; the request gets a plain success. Who is
// refused them gets a text, as for any request: neither a table nor an archive begins like one.
std::optional<std::string> NetworkManager::ReadReply(engine::WebRequest& www, const ReqWork& exchange) {
    if (!www.Bytes()) return std::nullopt;
    std::string bytes = www.TakeBytes();
    if (!exchange.isBinaryReceive || bytes.starts_with('{')) return bytes;
    GameManager::Instance()->MasterBinaryData.assign(bytes.begin(), bytes.end());
    return R"({"result_code":0,"time":")" + DateTime::UtcNow().ToString("yyyy-MM-dd HH:mm:ss") +
           R"(","master_data_hash":"dummy"})";
}

void NetworkManager::KeepMasterHash(const engine::WebRequest& www) {
    const std::string* hash = www.Header("HTTP_X_OXU_MASTERDATAVERSIONHASH");
    if (!hash || !IsMasterHash(*hash) || *hash == SaveDataUtility::GetString(SaveDataUtility::KeyMasterHash))
        return;
    SaveDataUtility::Set(SaveDataUtility::KeyMasterHash, *hash);
    SaveDataUtility::SaveUserData();
}

void NetworkManager::Finish(const ReqWork& exchange, const std::optional<std::string>& html) {
    bool success = lastError.empty();
    try {
        if (exchange.onFinish && exchange.onFinish(exchange.idnt, success, html)) return;
    } catch (const std::exception& error) {
        FatalError::Report(GameErrorCode::NetworkManager_Callback, "idnt=" + exchange.idnt, &error);
    }
    if (success && !exchange.onFinish) return;

    ErrorDialog dialog;
    if (success) {
        dialog.text = MessageResultCodeUtility::MakeEtcErrorMessage(MessageResultCode::NetworkManagerError,
                                                                    exchange.idnt, "");
    } else {
        dialog.text = "通信できませんでした。通信状態の良い場所でもう一度おこなってください。";
        if (Debug::isDebugBuild) dialog.text += "\n\nrequest=" + exchange.idnt + "\nerror=" + lastError;
    }
    dialog.first.textID = "COMMON_BUTTON_OK";
    Loading::Instance()->ForcedTermination(LoadType::Normal);
    dialog.Show();
}

REGISTER_COMPONENT(NetworkManager)

}  // namespace game
