// The part of HomeSceneController that displays the banners on the home screen.
#include "engine/device/Device.h"
#include "game/core/DeploymentSettings.h"
#include "game/delivery/PlayGachDeliveryData.h"
#include "game/home/HomeSceneController.h"
#include "game/settings/pages/NewsDialog.h"
#include "game/shop/ShopEventDialog.h"
#include "game/ui/banner/CommonBanner.h"
#include "game/ui/banner/TextureDownloader.h"
#include "game/ui/screens/DeliveryDataFromFootballerDetail.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {
namespace {

void GoTo(GameSceneName scene, std::shared_ptr<SceneDeliveryData> parameters = nullptr) {
    GameSceneManager::Instance()->ChangeScene(scene, std::move(parameters));
}

}  // namespace

// Shows the banners, and then downloads their images one after another.
engine::Routine HomeSceneController::LoadBanner(List<HomeBannerData> banners) {
    std::vector<ObjectPtr> pages;
    for (const auto& banner : banners) {
        auto page = engine::Instantiate("UI/Banner/Prefabs/CommonBanner");
        // Starts without an image. The callback captures the banner by value, because the loop
        // variable is long gone when the player taps.
        page->Get<CommonBanner>()->Initialize(banner->type, nullptr,
                                              {this, [this, banner] { OnBanner(*banner); }});
        pages.push_back(page);
    }
    PageScroller->Initialize(pages);

    // Relies on `pages` and `banners` having the same order: image 2 belongs to page 2. `banners`
    // is a by-value parameter, so the coroutine keeps its own list while it waits for downloads.
    for (std::size_t i = 0; i < pages.size(); ++i) {
        auto texture = co_await TextureDownloader::Instance()->BannerDownLoadCheck(banners[i]->banner_path);
        // A failed download leaves this banner without its image, but it can still be tapped, and
        // the loop goes on to the next one.
        if (texture) pages[i]->Get<CommonBanner>()->SetRawImage(texture);
    }
}

// The meaning of param_int depends on the type: for Gacha it is the banner to show on the scouting
// screen, for the two event shops it is passed to their dialog. Types without a case do nothing.
void HomeSceneController::OnBanner(const HomeBannerData& banner) {
    switch (static_cast<BannerType>(banner.type)) {
        case BannerType::Gacha: {
            // Reuses existing delivery data, so that its other fields, such as IsTutorial, keep
            // their values. Only the banner ID is replaced.
            auto recruitment = GameSceneManager::Instance()->GetDeliveryData<PlayGachDeliveryData>();
            if (!recruitment) recruitment = std::make_shared<PlayGachDeliveryData>();
            recruitment->nowBannerID = banner.param_int;
            return GoTo(GameSceneName::Scout, recruitment);
        }
        case BannerType::Shop:
            return GoTo(GameSceneName::Shop);
        case BannerType::Challenge:
            return GoTo(GameSceneName::Challenge);
        case BannerType::ChampionShip:
            return GoTo(GameSceneName::Championship);
        case BannerType::Training: {
            auto training = std::make_shared<DeliveryDataFromFootballerDetail>();
            // On the training screen, the header's back button runs a stored callback instead of
            // using the screen history, so the way back to the home screen is passed along here.
            training->BackButtonCallback = [] { GoTo(GameSceneName::Home); };
            return GoTo(GameSceneName::Training, training);
        }
        case BannerType::Friend:
            return GoTo(GameSceneName::Friends);
        case BannerType::Mission:
            return GoTo(GameSceneName::Mission);
        case BannerType::Notice:
            NewsDialog::Generate()->RequestBegin();
            return;
        case BannerType::EventShopCoin:
        case BannerType::EventShopItem:
            // OnBanner is a plain function and can't await the dialog, so the dialog runs as a
            // separate routine.
            StartRoutine(ShopEventDialog::Open(banner.param_int));
            return;
        case BannerType::WebView: {
            // For security, open only the page from the deployment settings, never a URL from the server's
            // reply.
            std::string site = DeploymentSettings::GetString("clubSite");
            // Any setting that doesn't begin with this prefix, such as a plain http address, is
            // ignored, and the tap does nothing.
            if (site.starts_with("https://")) engine::TheDevice().browser->Open(site);
            return;
        }
        default:
            return;
    }
}

}  // namespace game
