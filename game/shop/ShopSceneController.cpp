#include "game/shop/ShopSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/net/ShopMessages.h"
#include "game/net/club/UserDataManager.h"
#include "game/shop/ShopListItem.h"
#include "game/shop/ShopPurchaseConfirmDialog.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/banner/TextureDownloader.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

engine::Routine ShopSceneController::OnStart() {
    LoadingScope loading;
    constexpr bool backgroundVisible = true, footerVisible = true;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(backgroundVisible, ShopBackgournd,
                                                                        footerVisible);
    SoundLoadHelper::ShopSoundLoad();
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });

    // If a request fails, the screen stays hidden, and an error dialog returns the player to the title
    // screen.
    constexpr bool updatesHeader = false;
    auto player = UserDataManager::Instance();
    if (!co_await player->GetItemlistData()) co_return;
    if (!co_await player->GetUserPointData(updatesHeader)) co_return;
    if (!co_await LoadShopListAPI()) co_return;

    co_await Carousel->SetUp(static_cast<int>(CategoryList.size()));
    Carousel->ResetBannerInfo();
    StartRoutine(LoadBanners());
    engine::Action<> onBannerChanged(this, &ShopSceneController::ChangeBannerAction);
    Carousel->StartRoutine(Carousel->StartBannerAnimationCheck(onBannerChanged));

    ShowCategory();
    co_await ShowItemList();
    co_await SceneBase::OnStart();
}

engine::Task<bool> ShopSceneController::LoadShopListAPI() {
    auto message = MessageShopGetItemShopList::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;
    CategoryList = reply->category_list;
    std::ranges::stable_sort(CategoryList, {}, [](const auto& category) { return category->sort_id; });
    co_return true;
}

// Functions that display the shop's categories and their offers

// Loads the banner images in the background, so the shop can open without waiting for them.
engine::Routine ShopSceneController::LoadBanners() {
    for (const auto& category : CategoryList)
        Carousel->AddTexture(
            co_await TextureDownloader::Instance()->BannerDownLoadCheck(category->bunner_name));
}

// Returns the category whose banner is in the middle of the carousel, or null if the shop has no categories.
std::shared_ptr<ShopCategoryListData> ShopSceneController::GetMiddleCategory() const {
    const int banner = Carousel->GetMiddleBannerItem()->ID;  // starting at 1
    const bool exists = banner >= 1 && banner <= static_cast<int>(CategoryList.size());
    return exists ? CategoryList[static_cast<std::size_t>(banner - 1)] : nullptr;
}

// Called when another banner has moved to the middle of the carousel, or when the offers have changed.
void ShopSceneController::ChangeBannerAction() {
    ShowCategory();
    listUpdate.Stop();
    listUpdate = StartRoutine(SwitchItemList());
}

// Replaces the list: the old offers fade out, and those of the middle category fade in.
engine::Routine ShopSceneController::SwitchItemList() {
    constexpr bool fadeOut = false, fadeIn = true;
    LoadingScope touchLock(LoadingScope::Kind::Lock);
    co_await MenuDirection::EnterScreenByMoving(this, {.centers = {MiddelBlock}}, fadeOut);
    co_await ShowItemList();
    co_await MenuDirection::EnterScreenByMoving(this, {.centers = {MiddelBlock}}, fadeIn);
}

// Displays the name and the sales period of the category whose banner is in the middle.
void ShopSceneController::ShowCategory() {
    std::string title, period;
    if (const auto category = GetMiddleCategory()) {
        title = TextOf(category->title_tk);
        const bool hasPeriod = !category->start_dt.empty() && !category->end_dt.empty();
        if (hasPeriod) period = category->start_dt + " - " + category->end_dt;
    }
    ShopBannerTitleText->SetText(title);
    ShopExpireTimeText->SetText(period);
}

// Displays the offers of the category whose banner is in the middle.
engine::Routine ShopSceneController::ShowItemList() {
    listedCategory = GetMiddleCategory();
    const std::size_t offerCount = listedCategory ? listedCategory->item_list.size() : 0;
    co_await RowList->Show("UI/Shop/Prefabs/ShopRow",
                           {.type = ListSetBase::ListNodeType::GachaHistory, .isAnimation = false},
                           offerCount, {this, &ShopSceneController::ShowOffer});
}

// Fills a row of the list. Hides surplus rows, because a purchase can reduce the number of offers.
void ShopSceneController::ShowOffer(int index, engine::Ptr<engine::SceneObject> row) {
    const auto& offers = listedCategory->item_list;
    const auto position = static_cast<std::size_t>(index);
    const bool hasOffer = position < offers.size();
    row->SetActive(hasOffer);
    if (hasOffer)
        row->Get<ShopListItem>()->SetItem(*offers[position], {this, &ShopSceneController::OnClickBuyButton});
}

// Functions for buying an item

void ShopSceneController::OnClickBuyButton(int itemSetID) { RunIfIdle(Buy(itemSetID)); }

engine::Routine ShopSceneController::Buy(int itemSetID) {
    auto category = listedCategory;
    auto offer =
        std::ranges::find_if(category->item_list, [=](const auto& each) { return each->id == itemSetID; });
    if (offer == category->item_list.end()) co_return;

    if (MenuUtility::HasPassed(category->end_dt)) {
        co_await RequestExpirationDialog("SHOP_CATEGORY_OVER_EXPIRATION");
    } else if (MenuUtility::HasPassed((*offer)->end_dt)) {
        co_await RequestExpirationDialog("SHOP_ITEM_OVER_EXPIRATION");
    } else {
        auto updatedCategories = co_await ShopPurchaseConfirmDialog::Buy(**offer);
        if (updatedCategories.HasValue()) UpdateBanner(updatedCategories);
    }
}

// Informs the player that an offer has ended, then reloads the shop with the current offers. `text` is a text
// key.
engine::Routine ShopSceneController::RequestExpirationDialog(std::string text) {
    auto dialog = CommonDialog::GenerateOK(TextOf(text));
    if (co_await dialog->Ask()) GameSceneManager::Instance()->ChangeScene(GameSceneName::Shop);
}

// Updates the offers in all categories after a purchase. A category that is no longer on sale keeps its
// banner until the shop is opened again.
void ShopSceneController::UpdateBanner(const Categories& updatedCategories) {
    for (const auto& updated : updatedCategories)
        for (const auto& category : CategoryList)
            if (category->id == updated->id) category->item_list = updated->item_list;
    ChangeBannerAction();
}

REGISTER_COMPONENT(ShopSceneController)

}  // namespace game
