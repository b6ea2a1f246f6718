#include "game/recruit/GachaUIController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/TextManager.h"
#include "game/masterdata/item/ItemDatabase.h"
#include "game/ui/banner/TextureDownloader.h"

namespace game {

engine::Routine GachaUIController::SetUp(std::vector<GachaEventList> events, int nowBannerID) {
    EventList = std::move(events);
    UnderBannerTextures.resize(EventList.size());
    co_await BannerAnimationController->SetUp(static_cast<int>(EventList.size()),
                                              {this, &GachaUIController::SetEventInfo});
    Arrows->SetActive(EventList.size() > 1);

    const auto start = std::ranges::find(EventList, nowBannerID, &GachaEventList::GachaId);
    currentIndex = start == EventList.end() ? 0 : static_cast<std::size_t>(start - EventList.begin());
    ShowEvent();
}

// Loading the images of the campaigns

engine::Routine GachaUIController::LoadBannerImage(std::size_t index) {
    UnderBannerTextures[index] =
        co_await TextureDownloader::Instance()->BannerDownLoadCheck(EventList[index].UnderBanner);
    if (UnderBannerTextures[index] && index == currentIndex) SetBannerImage();
}

// Loads all images of the campaigns, starting with the initially visible ones.
engine::Routine GachaUIController::LoadAll() {
    for (const GachaEventList& event : EventList) {
        auto cardImage = co_await TextureDownloader::Instance()->BannerDownLoadCheck(event.TopBanner);
        BannerAnimationController->AddTexture(cardImage);
    }
    if (CurrentCampaign()) co_await LoadBannerImage(currentIndex);
    areFirstImagesLoaded = true;

    for (std::size_t i = 0; i < EventList.size(); ++i)
        if (!UnderBannerTextures[i]) co_await LoadBannerImage(i);
}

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

void GachaUIController::SetEventInfo() {
    const int id = BannerAnimationController->GetMiddleBannerItem()->ID;
    if (id < 1) return;
    currentIndex = static_cast<std::size_t>(id - 1);
    ShowEvent();

    // Report a missing background unless it is expected soon. If even the first images didn't arrive in time,
    // it isn't.
    const bool isExpectedSoon = areFirstImagesLoaded && loading.IsRunning();
    LoadingProblem->SetActive(!UnderBannerTextures[currentIndex] && !isExpectedSoon);
}

void GachaUIController::ShowEvent() {
    const GachaEventList* event = CurrentCampaign();
    if (!event) {
        constexpr GachaEventList::Draw noDraw;
        SimpleGachaButton->Show(noDraw, false);
        DozenGachaButton->Show(noDraw, false);
        return;
    }
    SimpleGachaButton->Show(event->Single, false);
    DozenGachaButton->Show(event->Dozen, event->IsToll);
    GachaEventTitle->SetText(event->EventName);
    GachaEventDate->SetText(event->EventDate);
    SetPickupInfo(*event);
    SetBannerImage();
}

// Displays the campaign's featured footballer or item, if it has one.
void GachaUIController::SetPickupInfo(const GachaEventList& event) {
    using enum GachaEventList::PickUpType;
    const bool hasFootballer = event.PickUp == Footballer && event.PickUpID != 0;
    const bool hasItem = event.PickUp == Item && event.PickUpID != 0;
    FootballerBlock->SetActive(hasFootballer);
    FootballerSkills->SetActive(hasFootballer);
    ItemBlock->SetActive(hasItem);

    if (hasFootballer) FootballerCard->SetFooterballerInfo(event.PickUpID);
    if (hasItem) {
        const ItemMaster item = ItemDatabase::Get(event.PickUpID);
        ItemNameText->SetText(TextOf(item.NameTk));
        ItemDescriptionText->SetText(TextOf(item.DescriptionTk));
    }
}

REGISTER_COMPONENT(GachaUIController)

}  // namespace game
