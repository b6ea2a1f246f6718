/*
 * Makes the image transparent and shows a loading icon on creation, then swaps the two when the
 * downloaded texture arrives.
 */
#include "game/ui/banner/BannerDownload.h"

#include "engine/core/Register.h"
#include "game/ui/banner/TextureDownloader.h"

namespace game {

void BannerDownload::OnCreated() {
    BannerImage->SetColor(HideColor);
    LoadingPrefab->SetActive(true);
}

engine::Routine BannerDownload::DownLoadBanner(std::string url) {
    // Not called if all download attempts fail, in which case the loading icon stays.
    TextureDownloader::FinishedCallback show(this, [this](engine::TextureRef texture) {
        BannerImage->SetTexture(texture);
        BannerImage->SetColor(ShowColor);
        LoadingPrefab->SetActive(false);
    });
    co_await TextureDownloader::StartDownload(Object(), url, show, false);
}

REGISTER_COMPONENT(BannerDownload)

}  // namespace game
