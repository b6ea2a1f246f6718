#include "game/recruit/RecruitSceneController.h"

#include "engine/core/Register.h"
#include "game/core/ClampToInt.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/net/club/UserDataManager.h"
#include "game/net/club/UserFootballerManager.h"
#include "game/recruit/GachaDetailsDialog.h"
#include "game/recruit/GachaHistroyDialog.h"
#include "game/recruit/RecruitMarquee.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

GachaConfirmDialog::PurposeType PurposeOf(int costID) {
    if (costID == CostIcon::Coins) return GachaConfirmDialog::PurposeType::Coin;
    if (costID == CostIcon::Cash) return GachaConfirmDialog::PurposeType::Cash;
    return GachaConfirmDialog::PurposeType::Ticket;
}

// Returns the price of a gacha draw for the confirmation dialog, which displays free draws as "0 cash".
GachaConfirmDialog::Cost PlayGachaCheck(const GachaEventList::Draw& draw) {
    const int costID = draw.CostID > 0 ? draw.CostID : CostIcon::Cash;
    const int owned = GachaEventList::GetOwnedAmount(costID);
    return {.purpose = PurposeOf(costID),
            .itemID = costID,
            .held = owned,
            .left = ClampToInt(double(owned) - draw.Cost)};
}

void StoreFirstDrawState(int state) {
    SaveDataUtility::Set(SaveDataUtility::KeyFirstScout, state);
    SaveDataUtility::SaveUserData();
}

}  // namespace

engine::Routine RecruitSceneController::OnStart() {
    TutorialManager::Instance()->MaskRectTransforms = TutorialAnchors;
    auto scenes = GameSceneManager::Instance();
    delivery = scenes->GetDeliveryData<PlayGachDeliveryData>();
    // When the player returns to this screen after recruiting footballers, its sounds are still loaded.
    if (!delivery || delivery->IsTutorial || scenes->PrevSceneName() == GameSceneName::Home)
        SoundLoadHelper::GachaSoundLoad();
    if (!delivery) delivery = std::make_shared<PlayGachDeliveryData>();
    const bool showsNavigation = !delivery->IsTutorial;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(
        true, GachaBackgournd, true, showsNavigation, showsNavigation, showsNavigation);

    // If a request fails, an error dialog returns the player to the title screen, and the recruit screen
    // stays hidden.
    const bool hasCampaignList = co_await GetGachaListInfo();
    if (!hasCampaignList) co_return;
    // A new player's first draw requires a special campaign. If the server doesn't provide it, skip the draw.
    if (delivery->IsTutorial && !UIController->CurrentCampaign()) {
        ContinueWithoutDraw();
        co_return;
    }

    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::Scout, TutorialType::Sub);
}

// Fetches and displays the recruitment campaigns. Returns false if a request has failed.
engine::Task<bool> RecruitSceneController::GetGachaListInfo() {
    auto reply = co_await RequestCampaigns();
    if (!reply) co_return false;
    const int tutorialCampaignID = ConfigDatabase::GetConfigKeyInt("GACHA_TUTORIAL_ID");
    co_await ShowCampaigns(GachaEventList::CreateList(*reply, tutorialCampaignID, delivery->IsTutorial));
    co_return true;
}

// Fetches the campaigns, what the player can pay with, and the footballers that others have recruited.
// Returns null if a request has failed.
engine::Task<std::shared_ptr<GachaEventList::Reply>> RecruitSceneController::RequestCampaigns() {
    auto player = UserDataManager::Instance();
    const bool isBalanceKnown =
        co_await player->GetItemlistData() && co_await player->GetUserPointData(false);
    if (!isBalanceKnown) co_return nullptr;
    auto campaigns = MessageGetGachaList::New();
    co_await campaigns->Send();
    auto reply = campaigns->ReceiveData();
    if (!reply) co_return nullptr;

    // The screen also works without the footer messages, so the server may refuse this request.
    auto marquee = MessageGetGachaMarquee::New();
    marquee->IsRefusalExpected = true;
    co_await marquee->Send();
    if (auto marqueeReply = marquee->ReceiveData()) FooterInfoList = marqueeReply->marquee_list;
    if (!marquee->IsSuccess && !marquee->IsRefused()) co_return nullptr;
    co_return reply;
}

engine::Routine RecruitSceneController::ShowCampaigns(std::vector<GachaEventList> campaigns) {
    co_await UIController->SetUp(std::move(campaigns), delivery->nowBannerID);
    UpdateGachaInfo();
    HistoryButton->SetActive(!delivery->IsTutorial);
    const bool hasCampaigns = UIController->CurrentCampaign() != nullptr;
    Nothing->SetActive(!hasCampaigns);
    for (const auto& object : {UpperBlock, LeftBlock, RightBlockButton, BannerImageCanvas->Object()})
        object->SetActive(hasCampaigns);
}

engine::Routine RecruitSceneController::OnEntranceDirection() {
    LoadingScope loading(LoadingScope::Kind::Lock);
    const engine::RoutineHandle imageLoading = StartRoutine(UIController->LoadBannerImages());
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {}, {RightBlock}, {}, nullptr, true);
    co_await imageLoading;
    StartRoutine(BannerCommonAnimation::CloseFade(BannerImageCanvas, LoadingImageCanvas));
    co_await MoveDetails(true);
    StartFooterMove(FooterInfoList);

    auto carousel = UIController->BannerAnimationController;
    engine::Action<> showNextCampaign(this, [this] { StartRoutine(StartEnter()); });
    carousel->StartRoutine(carousel->StartBannerAnimationCheck(showNextCampaign));
}

// Shows or hides the panels with the details of the displayed campaign.
engine::Routine RecruitSceneController::MoveDetails(bool isEnter) {
    return MenuDirection::EnterScreenByMoving(this, {}, {LeftBlock}, {RightBlockButton}, {MiddelBlock},
                                              nullptr, isEnter);
}

// Shows the details of another campaign after the carousel has moved to it.
engine::Routine RecruitSceneController::StartEnter() {
    {
        LoadingScope loading(LoadingScope::Kind::Lock);
        co_await MoveDetails(false);
        UIController->BannerAnimationController->ResetBannerInfo();
        UpdateGachaInfo();
        co_await MoveDetails(true);
    }
    const GachaEventList* event = UIController->CurrentCampaign();
    if (event && event->IsOver()) co_await ShowCampaignEnded();
}

engine::Routine RecruitSceneController::ShowCampaignEnded() {
    co_await CommonDialog::ShowMessage(TextOf("COMMON_EVENT_FINISH"));
    if (delivery->IsTutorial)
        ContinueWithoutDraw();
    else
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Scout, nullptr, false, true, false);
}

// Updates the buttons for the displayed campaign. A draw button is disabled if the player doesn't have enough
// cash. If the player lacks coins or tickets, the button stays enabled, and the confirmation dialog explains
// what is missing.
void RecruitSceneController::UpdateGachaInfo() {
    const GachaEventList* event = UIController->CurrentCampaign();
    DetailsButton->SetActive(event && event->IsToll && !delivery->IsTutorial);
    if (!event) return;

    auto updateButton = [](const engine::Ptr<GachaDrawButton>& button, const GachaEventList::Draw& draw) {
        const GachaConfirmDialog::Cost price = PlayGachaCheck(draw);
        const bool isForCash = price.purpose == GachaConfirmDialog::PurposeType::Cash;
        button->Button->SetInteractable(price.CanPay() || !isForCash);
    };
    updateButton(UIController->SimpleGachaButton, event->Single);
    updateButton(UIController->DozenGachaButton, event->Dozen);
}

void RecruitSceneController::OnButton(int destination) {
    using enum Buttontype;
    const auto button = static_cast<Buttontype>(destination);
    const GachaEventList* event = UIController->CurrentCampaign();
    if (IsWorking() || !event) return;
    if (button == SimpleGachaButton || button == DozenGachaButton)
        RunIfIdle(Recruit(button == SimpleGachaButton));
    if (button == HistoryButton) RunIfIdle(GachaHistroyDialog::Open());
    if (button == DetailsButton) RunIfIdle(GachaDetailsDialog::Open(*event));
}

// Recruits footballers and items. Except in the tutorial, the player must confirm the price first. Uses a
// copy of the campaign, because the carousel may move while the dialog is open.
engine::Routine RecruitSceneController::Recruit(bool isSingle) {
    const GachaEventList event = *UIController->CurrentCampaign();
    const GachaEventList::Draw draw = isSingle ? event.Single : event.Dozen;
    if (delivery->IsTutorial) {
        co_await GetPlayGachaList(event.GachaId, draw);
        co_return;
    }

    const GachaConfirmDialog::Cost price = PlayGachaCheck(draw);
    if (!event.IsOver()) {
        const bool isConfirmed = co_await GachaConfirmDialog::Ask(price);
        if (!isConfirmed) co_return;
    }
    // First check whether the campaign has ended, so players don't buy coins for a campaign that is over.
    if (event.IsOver())
        co_await ShowCampaignEnded();
    else if (!price.CanPay())
        CommonHeaderController::Instance()->OnBuyButton();
    else
        co_await GetPlayGachaList(event.GachaId, draw);
}

// Makes the draw on the server, then opens the screen that presents the results.
engine::Routine RecruitSceneController::GetPlayGachaList(int campaignID, GachaEventList::Draw draw) {
    LoadingScope loading;
    auto message = MessagePlayGacha::New({.gacha_id = draw.GachaId,
                                          .consume_item_id = draw.CostID,
                                          .play_times = draw.PlayTimes,
                                          .gacha_campaign_id = campaignID});
    message->IsRefusalExpected = delivery->IsTutorial;
    if (delivery->IsTutorial) StoreFirstDrawState(SaveDataUtility::SentFirstScoutFlag);
    co_await message->Send();
    if (message->IsRefusalExpected && message->IsRefused()) {
        loading.Release();
        co_await CommonDialog::ShowMessage(TextOf("NETWORK_ERROR_REFUSED"));
        ContinueWithoutDraw();
    }
    if (message->IsCampaignOver) {
        loading.Release();
        co_await ShowCampaignEnded();
    }

    auto reply = message->ReceiveData();
    if (!reply) co_return;
    StoreResults(*reply);
    delivery->nowBannerID = campaignID;
    if (delivery->IsTutorial) co_await TutorialGachaSave();
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Gacha, delivery, false, false, false);
}

// Updates the player's data after a draw, and passes the results to the next screen.
void RecruitSceneController::StoreResults(const MessagePlayGacha::MessageReceiveData& reply) {
    auto player = UserDataManager::Instance();
    player->UpdataUserPoint(reply.user_point, false);
    player->UpdataUserItemList(reply.user_items);
    UserFootballerManager::Instance()->UpdateUserFootballers(reply.user_footballer);

    delivery->playGachaItemList = reply.gacha_result_list;
    delivery->playGachaBounsList = reply.gacha_bonus_list;
    delivery->FootballerMaxOver = !reply.footballers_user_presents.empty();
    delivery->ItemMaxOver = !reply.items_user_presents.empty();
}

// Lets a new player continue after their first draw has failed. The server may have made the draw even though
// its reply was lost, so the game checks this the next time it starts.
void RecruitSceneController::ContinueWithoutDraw() {
    StoreFirstDrawState(SaveDataUtility::LoginFirstScoutFlag);
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Home, nullptr, false, true, true);
}

// Marks the tutorial as complete, on the device and on the server, after a new player has recruited for the
// first time. If the request fails, the title screen repeats it the next time the game starts.
engine::Routine RecruitSceneController::TutorialGachaSave() {
    using Save = SaveDataUtility;
    if (Save::GetInt(Save::KeyFirstScout) == 0) co_return;
    Save::Set(Save::KeyFirstScout, 0);
    Save::Set(Save::KeyTutorialFinish, Save::FirstTutorialFinishErrorFlag);
    Save::SaveUserData();

    const bool isSentToServer = co_await TutorialManager::Instance()->SetFinishInitTutorialApi();
    if (!isSentToServer) co_return;
    Save::Set(Save::KeyTutorialFinish, Save::FirstTutorialFinishFlag);
    Save::SaveUserData();
}

REGISTER_COMPONENT(RecruitSceneController)

}  // namespace game
