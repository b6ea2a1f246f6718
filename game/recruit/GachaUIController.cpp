#include "game/recruit/GachaUIController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/TextManager.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/ui/banner/TextureDownloader.h"

namespace game {

engine::Routine GachaUIController::SetUp(std::vector<GachaEventList> campaigns, int nowBannerID) {
    EventList = std::move(campaigns);
    UnderBannerTextures.resize(EventList.size());
    co_await BannerAnimationController->SetUp(static_cast<int>(EventList.size()),
                                              {this, &GachaUIController::SetEventInfo});

    const auto start = std::ranges::find(EventList, nowBannerID, &GachaEventList::GachaId);
    currentIndex = start == EventList.end() ? 0 : static_cast<std::size_t>(start - EventList.begin());
    ShowCampaign();
}

// Loading the images of the campaigns

engine::Routine GachaUIController::LoadBannerImage(std::size_t index) {
    UnderBannerTextures[index] =
        co_await TextureDownloader::Instance()->BannerDownLoadCheck(EventList[index].UnderBanner);
    if (UnderBannerTextures[index] && index == currentIndex) SetBannerImage();
}

// Loads all images of the campaigns, starting with the initially visible ones.
engine::Routine GachaUIController::LoadAll() {
    for (const GachaEventList& campaign : EventList) {
        auto cardImage = co_await TextureDownloader::Instance()->BannerDownLoadCheck(campaign.TopBanner);
        BannerAnimationController->AddTexture(cardImage);
    }
    if (CurrentCampaign()) co_await LoadBannerImage(currentIndex);
    areFirstImagesLoaded = true;

    for (std::size_t i = 0; i < EventList.size(); ++i)
        if (!UnderBannerTextures[i]) co_await LoadBannerImage(i);
    // If the visible image is still missing, it won't arrive anymore.
    if (CurrentCampaign()) LoadingProblem->SetActive(!UnderBannerTextures[currentIndex]);
}

// Starts loading all images, and waits for the initially visible ones.
engine::Routine GachaUIController::LoadBannerImages() {
    loading = StartRoutine(LoadAll());
    const double timeout = engine::Time::UnscaledNow() + MaxWaitSeconds;
    co_await engine::Until(
        [this, timeout] { return areFirstImagesLoaded || engine::Time::UnscaledNow() > timeout; });
    BannerAnimationController->ResetBanner(static_cast<int>(currentIndex) + 1);
}

void GachaUIController::SetBannerImage() {
    const engine::TextureRef& texture = UnderBannerTextures[currentIndex];
    BannerViewImage->SetEnabled(texture != nullptr);
    BannerViewImage->SetTexture(texture);
    if (texture) LoadingProblem->SetActive(false);
}

// Functions that display the campaign in the middle of the carousel

const GachaEventList* GachaUIController::MiddleCampaign() const {
    const int cardNumber = BannerAnimationController->GetMiddleBannerItem()->ID;  // starts at 1
    return cardNumber < 1 ? nullptr : &EventList[static_cast<std::size_t>(cardNumber - 1)];
}

void GachaUIController::SetEventInfo() {
    const GachaEventList* campaign = MiddleCampaign();
    if (!campaign) return;
    currentIndex = static_cast<std::size_t>(campaign - EventList.data());
    ShowCampaign();

    // Report a missing background unless it is expected soon. If even the first images didn't arrive in time,
    // it isn't.
    const bool isExpectedSoon = areFirstImagesLoaded && loading.IsRunning();
    LoadingProblem->SetActive(!UnderBannerTextures[currentIndex] && !isExpectedSoon);
}

void GachaUIController::ShowCampaign() {
    const GachaEventList* campaign = CurrentCampaign();
    if (!campaign) {
        constexpr GachaEventList::Draw noDraw;
        SimpleGachaButton->Show(noDraw);
        DozenGachaButton->Show(noDraw);
        return;
    }
    const bool showsBonus = campaign->IsPremium;
    SimpleGachaButton->Show(campaign->Single);
    DozenGachaButton->Show(campaign->Multi, showsBonus);
    GachaEventTitle->SetText(campaign->EventName);
    GachaEventDate->SetText(campaign->EventDate);
    SetPickupInfo(*campaign);
    SetBannerImage();
}

// Displays the campaign's featured footballer or item, if it has one.
void GachaUIController::SetPickupInfo(const GachaEventList& campaign) {
    using enum GachaEventList::PickUpType;
    const bool hasFootballer = campaign.PickUp == Footballer && campaign.PickUpID != 0;
    const bool hasItem = campaign.PickUp == Item && campaign.PickUpID != 0;
    FootballerBlock->SetActive(hasFootballer);
    FootballerSkills->SetActive(hasFootballer);
    ItemBlock->SetActive(hasItem);

    if (hasFootballer) FootballerCard->SetFooterballerInfo(campaign.PickUpID);
    if (hasItem) {
        const ItemMaster item = ItemDatabase::Get(campaign.PickUpID);
        ItemNameText->SetText(TextOf(item.NameTk));
        ItemDescriptionText->SetText(TextOf(item.DescriptionTk));
    }
}

REGISTER_COMPONENT(GachaUIController)

}  // namespace game
