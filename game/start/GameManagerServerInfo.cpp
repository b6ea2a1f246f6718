// The part of GameManager that fetches the server addresses and checks whether the client is outdated.
#include "engine/device/Device.h"
#include "game/core/FlagScope.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/TextManager.h"
#include "game/net/AccountMessages.h"
#include "game/net/NetworkDefinition.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

bool IsOnThisMachine(std::string_view host) {
    return host.starts_with("127.") || host.starts_with("localhost") || host.starts_with("[::1]");
}

// Returns the address of the web pages on the asset host. Web pages are always loaded over HTTPS, except from
// localhost.
std::string WebPagesOf(std::string assetHost) {
    constexpr std::string_view plain = "http://";
    if (assetHost.starts_with(plain) && !IsOnThisMachine(std::string_view(assetHost).substr(plain.size())))
        assetHost.replace(0, plain.size(), "https://");
    return assetHost + "/Webview/";
}

// Asks the player to update the game. An outdated client can't continue, so the dialog reopens whenever it is
// closed.
engine::Routine AskForUpdate(std::string storeAddress) {
    const auto openStore = [storeAddress](ButtonDialog&) {
        if (!storeAddress.empty()) engine::TheDevice().browser->Open(storeAddress);
    };
    for (;;) {
        const bool isChinese = engine::TheDevice().language->Code().starts_with("zh");
        const std::string text = TextOf(isChinese ? "APP_VERSION_UP_TEXT_CN" : "APP_VERSION_UP_TEXT");
        co_await CommonDialog::SystemGenerateOK(text, openStore)->Show();
        co_await engine::NextFrame();
    }
}

}  // namespace

// Fetches and stores the host names of the game's servers.
engine::Task<bool> GameManager::GetServerInfoAPI() {
    if (IsBusyGetServerInfoAPI) co_return true;  // the running request will store them
    FlagScope busy(Instance(), &GameManager::IsBusyGetServerInfoAPI);
    if (SaveDataUtility::GetUUID().empty()) SaveDataUtility::SetUUID(SaveDataUtility::NewUUID());

    auto message = MessageGetServerInfo::New(MessageGetServerInfo::MessageSendData());
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;

    ReleaseVersion = reply->release_version;
    AppStoreUrl = reply->store_url;
    HostName = reply->hostname;
    AssetBundleHostName = reply->assetbundle_hostname;
    if (!AssetBundleHostName.empty()) {
        AssetBundleHostName = NetworkDefinition::WithScheme(AssetBundleHostName);
        WebviewHostName = WebPagesOf(AssetBundleHostName);
    }

    const bool isOutdated = HostName.empty();
    if (isOutdated) co_await AskForUpdate(AppStoreUrl);
    co_return true;
}

}  // namespace game
