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
    auto start = std::ranges::find(EventList, nowBannerID, &GachaEventList::GachaId);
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
    for (const GachaEventList& event : EventList)
        BannerAnimationController->AddTexture(
            co_await TextureDownloader::Instance()->BannerDownLoadCheck(event.TopBanner));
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
    LoadingProblem->SetActive(!UnderBannerTextures[currentIndex] &&
                              (!areFirstImagesLoaded || !loading.IsRunning()));
}

void GachaUIController::ShowEvent() {
    const GachaEventList* event = CurrentCampaign();
    SimpleGachaButton->Show(event ? event->Single : GachaEventList::Draw(), false);
    DozenGachaButton->Show(event ? event->Dozen : GachaEventList::Draw(), event && event->IsToll);
    if (!event) return;
    GachaEventTitle->SetText(event->EventName);
    GachaEventDate->SetText(event->EventDate);
    SetPickupInfo(*event);
    SetBannerImage();
}

void GachaUIController::SetPickupInfo(const GachaEventList& event) {
    using enum GachaEventList::PickUpType;
    const bool isFootballer = event.PickUp == Footballer && event.PickUpID,
               isItem = event.PickUp == Item && event.PickUpID;
    FootballerBlock->SetActive(isFootballer);
    FootballerSkills->SetActive(isFootballer);
    ItemBlock->SetActive(isItem);
    if (isFootballer) FootballerCard->SetFooterballerInfo(event.PickUpID);
    if (!isItem) return;
    const ItemMaster item = ItemDatabase::Get(event.PickUpID);
    ItemNameText->SetText(TextOf(item.NameTk));
    ItemDescriptionText->SetText(TextOf(item.DescriptionTk));
}

REGISTER_COMPONENT(GachaUIController)

}  // namespace game
