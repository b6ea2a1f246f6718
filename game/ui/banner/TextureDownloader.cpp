#include "game/ui/banner/TextureDownloader.h"

#include <filesystem>

#include "engine/core/Register.h"
#include "engine/web/WebRequest.h"
#include "game/core/EncryptUtility.h"
#include "game/core/TextManager.h"
#include "game/masterdata/text/LanguageDatabase.h"
#include "game/ui/screens/GameManager.h"

namespace game {
namespace {

// Returns std::nullopt if the request has failed or the reply isn't an image.
std::optional<engine::Bitmap> ImageIn(const engine::WebRequest& request) {
    if (!request.Error().empty() || !request.Bytes()) return std::nullopt;
    return engine::Bitmap::Decode(AsBytes(*request.Bytes()));
}

}  // namespace

std::string Utility::GetBannerUrlHead() {
    return GameManager::Instance()->AssetBundleHostName + "/BannerImage/" +
           LanguageDatabase::Get(TextManager::Instance().NowLangauage).LanguageKey;
}

engine::Routine TextureDownloader::StartDownload(engine::Ptr<engine::SceneObject> owner, std::string url,
                                                 FinishedCallback callbackOnFinished, bool isCache) {
    auto downloader = Instance();
    engine::RoutineHandle download =
        downloader->StartRoutine(downloader->Download(owner, url, callbackOnFinished, isCache));
    co_await download;
}

engine::Routine TextureDownloader::Download(engine::Ptr<engine::SceneObject> owner, std::string url,
                                            FinishedCallback callbackOnFinished, bool isCache) {
    for (int attempt = 0; attempt < MaxRetryCount; ++attempt) {
        // Plain HTTP is allowed, because the game server specifies the URL of the image host and decides
        // whether that host uses HTTPS.
        engine::WebRequest webRequest(url, {.allowPlainHttp = true});
        while (!webRequest.IsDone()) co_await engine::NextFrame();
        std::optional<engine::Bitmap> bitmap = ImageIn(webRequest);
        if (!bitmap) {
            Debug::LogWarning("# TextureDownloader : [", url, "]のダウンロードに失敗 (RetryCount=", attempt,
                              ")");
            continue;
        }
        if (!owner || !callbackOnFinished) co_return;

        std::string name = std::filesystem::path(url).stem();
        auto texture = std::make_shared<engine::Texture>(name, std::move(*bitmap));
        if (isCache) BannerTextureDic.emplace(url, texture);
        callbackOnFinished(texture);
        co_return;
    }
    Debug::LogError("# TextureDownloader : [", url,
                    "]から画像がダウンロード出来ませんでした (download failed)");
}

// Returns an image from the cache or, if it isn't cached, downloads it.
engine::Task<engine::TextureRef> TextureDownloader::BannerDownLoadCheck(std::string url, bool isCache) {
    if (url.empty()) co_return nullptr;
    const std::string address = Utility::GetBannerUrlHead() + url;
    if (auto cached = BannerTextureDic.find(address); cached != BannerTextureDic.end())
        co_return cached->second;

    // A shared_ptr, because the download may outlive this task and still call its callback.
    auto downloaded = std::make_shared<engine::TextureRef>();
    const auto storeTexture = [downloaded](engine::TextureRef texture) { *downloaded = texture; };
    co_await StartDownload(Object(), address, storeTexture, isCache);
    co_return *downloaded;
}

REGISTER_COMPONENT(TextureDownloader)

}  // namespace game
