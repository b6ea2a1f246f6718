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
            .balance = owned,
            .balanceAfter = ClampToInt(double(owned) - draw.Cost)};
}

// Returns true if new players continue without their first draw when the server refuses it. Right after they
// have founded their club, they first return to the title screen instead, which leads them back here.
bool CanSkipFirstDraw() { return GameSceneManager::Instance()->PrevSceneName() != GameSceneName::Tutorial; }

void StoreFirstDrawState(int state) {
    SaveDataUtility::Set(SaveDataUtility::KeyFirstScout, state);
    SaveDataUtility::SaveUserData();
}

}  // namespace

engine::Routine RecruitSceneController::OnStart() {
    TutorialManager::Instance()->MaskRectTransforms = TutorialAnchors;
    auto scenes = GameSceneManager::Instance();
    results = scenes->GetDeliveryData<PlayGachDeliveryData>();
    // When the player returns to this screen after recruiting footballers, its sounds are still loaded.
    if (!results || results->IsTutorial || scenes->PrevSceneName() == GameSceneName::Home)
        SoundLoadHelper::GachaSoundLoad();
    if (!results) results = std::make_shared<PlayGachDeliveryData>();
    const bool showsNavigation = !results->IsTutorial;
    constexpr bool backgroundVisible = true, footerVisible = true;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(
        backgroundVisible, GachaBackgournd, footerVisible, showsNavigation, showsNavigation, showsNavigation);

    // If a request fails, an error dialog returns the player to the title screen, and the recruit screen
    // stays hidden.
    const bool hasCampaignList = co_await GetGachaListInfo();
    if (!hasCampaignList) co_return;
    // A new player's first draw requires a special campaign. If the server doesn't provide it, skip the draw.
    if (results->IsTutorial && !UIController->CurrentCampaign()) {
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
    co_await ShowCampaigns(GachaEventList::CreateList(*reply, tutorialCampaignID, results->IsTutorial));
    co_return true;
}

// Fetches the campaigns, what the player can pay with, and the footballers that others have recruited.
// Returns null if a request has failed.
engine::Task<std::shared_ptr<GachaEventList::Reply>> RecruitSceneController::RequestCampaigns() {
    auto player = UserDataManager::Instance();
    constexpr bool updatesHeader = false;
    const bool isBalanceKnown =
        co_await player->GetItemlistData() && co_await player->GetUserPointData(updatesHeader);
    if (!isBalanceKnown) co_return nullptr;
    auto campaigns = MessageGetGachaList::New();
    campaigns->IsRefusalExpected = results->IsTutorial && CanSkipFirstDraw();
    co_await campaigns->Send();
    auto reply = campaigns->ReceiveData();
    // If the server refuses the list, new players skip their first draw. Otherwise, each login would lead
    // them to the same error.
    if (campaigns->IsRefusalExpected && campaigns->IsRefused())
        reply = std::make_shared<GachaEventList::Reply>();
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
    co_await UIController->SetUp(std::move(campaigns), results->nowBannerID);
    UpdateGachaInfo();
    HistoryButton->SetActive(!results->IsTutorial);
    const bool hasCampaigns = UIController->CurrentCampaign() != nullptr;
    Nothing->SetActive(!hasCampaigns);
    for (const auto& object : {UpperBlock, LeftBlock, RightBlockButton, BannerImageCanvas->Object()})
        object->SetActive(hasCampaigns);
}

engine::Routine RecruitSceneController::OnEntranceDirection() {
    LoadingScope loading(LoadingScope::Kind::Lock);
    const engine::RoutineHandle imageLoading = StartRoutine(UIController->LoadBannerImages());
    co_await MenuDirection::EnterScreenByMoving(this, {.uppers = {UpperBlock}, .rights = {RightBlock}});
    {
        LoadingScope busyIcon;  // only appears if the connection is slow
        co_await imageLoading;
    }
    StartRoutine(BannerCommonAnimation::CloseFade(BannerImageCanvas, LoadingImageCanvas));
    co_await MoveDetails(Slide::In, {RightBlockButton});
    StartFooterMove(FooterInfoList);

    auto carousel = UIController->BannerAnimationController;
    engine::Action<> showNextCampaign(this, [this] { StartRoutine(StartEnter()); });
    carousel->StartRoutine(carousel->StartBannerAnimationCheck(showNextCampaign));
}

// Shows or hides the panels with the details of the displayed campaign.
engine::Routine RecruitSceneController::MoveDetails(Slide slide, std::vector<ObjectPtr> rightBlocks) {
    const bool isEnter = slide == Slide::In;
    return MenuDirection::EnterScreenByMoving(
        this, {.lefts = {LeftBlock}, .rights = std::move(rightBlocks), .centers = {MiddelBlock}}, isEnter);
}

// Shows the details of another campaign after the carousel has moved to it.
engine::Routine RecruitSceneController::StartEnter() {
    const GachaEventList* campaign = UIController->MiddleCampaign();
    if (campaign && campaign->IsOver()) StartRoutine(ShowCampaignEnded());

    LoadingScope loading(LoadingScope::Kind::Lock);
    co_await MoveDetails(Slide::Out, {RightBlock, RightBlockButton});
    UIController->BannerAnimationController->ResetBannerInfo();
    UpdateGachaInfo();
    co_await MoveDetails(Slide::In, {RightBlock, RightBlockButton});
}

// Informs the player that the displayed campaign has ended. The OK button reloads the screen; the back key
// only closes the message. During the tutorial, both open the home screen.
engine::Routine RecruitSceneController::ShowCampaignEnded() {
    const bool isConfirmed = co_await CommonDialog::GenerateOK(TextOf("COMMON_EVENT_FINISH"))->Ask();
    if (results->IsTutorial)
        ContinueWithoutDraw();
    else if (isConfirmed)
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Scout);
}

// Updates the buttons for the displayed campaign. A draw button is disabled if the player doesn't have enough
// cash. If the player lacks coins or tickets, the button stays enabled, and the confirmation dialog explains
// what is missing.
void RecruitSceneController::UpdateGachaInfo() {
    const GachaEventList* campaign = UIController->CurrentCampaign();
    DetailsButton->SetActive(campaign && campaign->IsPremium && !results->IsTutorial);
    if (!campaign) return;

    auto updateButton = [](const engine::Ptr<GachaDrawButton>& button, const GachaEventList::Draw& draw) {
        const GachaConfirmDialog::Cost price = PlayGachaCheck(draw);
        const bool isForCash = price.purpose == GachaConfirmDialog::PurposeType::Cash;
        button->Button->SetInteractable(price.CanPay() || !isForCash);
    };
    updateButton(UIController->SimpleGachaButton, campaign->Single);
    updateButton(UIController->DozenGachaButton, campaign->Multi);
}

void RecruitSceneController::OnButton(int destination) {
    using enum Buttontype;
    const auto button = static_cast<Buttontype>(destination);
    if (button == HistoryButton) {  // available even if there are no campaigns
        RunIfIdle(GachaHistroyDialog::Open());
        return;
    }

    // While the carousel moves, the buttons still belong to the previous campaign.
    const bool isCarouselMoving = UIController->BannerAnimationController->IsMoving();
    const GachaEventList* campaign = UIController->CurrentCampaign();
    if (IsWorking() || isCarouselMoving || !campaign) return;
    const bool isSingle = button == SimpleGachaButton;
    if (isSingle || button == DozenGachaButton) RunIfIdle(Recruit(isSingle));
    if (button == DetailsButton) RunIfIdle(GachaDetailsDialog::Open(*campaign));
}

// Recruits footballers and items. Except in the tutorial, the player must confirm the price first. Uses a
// copy of the campaign, because the carousel may move while the dialog is open.
engine::Routine RecruitSceneController::Recruit(bool isSingle) {
    const GachaEventList campaign = *UIController->CurrentCampaign();
    const GachaEventList::Draw draw = isSingle ? campaign.Single : campaign.Multi;
    if (results->IsTutorial) {
        co_await GetPlayGachaList(campaign.GachaId, draw);
        co_return;
    }

    const GachaConfirmDialog::Cost price = PlayGachaCheck(draw);
    if (!campaign.IsOver()) {
        const bool isConfirmed = co_await GachaConfirmDialog::Ask(price);
        if (!isConfirmed) co_return;
    }
    // First check whether the campaign has ended, so players don't buy coins for a campaign that is over.
    if (campaign.IsOver())
        co_await ShowCampaignEnded();
    else if (!price.CanPay())
        CommonHeaderController::Instance()->OnBuyButton();
    else
        co_await GetPlayGachaList(campaign.GachaId, draw);
}

// Makes the draw on the server, then opens the screen that presents the results.
engine::Routine RecruitSceneController::GetPlayGachaList(int campaignID, GachaEventList::Draw draw) {
    LoadingScope loading;
    auto message = MessagePlayGacha::New({.gacha_id = draw.GachaId,
                                          .consume_item_id = draw.CostID,
                                          .play_times = draw.PlayTimes,
                                          .gacha_campaign_id = campaignID});
    message->IsRefusalExpected = results->IsTutorial && CanSkipFirstDraw();
    if (results->IsTutorial) StoreFirstDrawState(SaveDataUtility::SentFirstScoutFlag);
    co_await message->Send();
    if (message->IsRefusalExpected && message->IsRefused()) {
        loading.Release();
        co_await CommonDialog::ShowMessage(TextOf("NETWORK_ERROR_REFUSED"));
        ContinueWithoutDraw();
        co_return;
    }
    if (message->IsCampaignOver) {
        loading.Release();
        co_await ShowCampaignEnded();
        co_return;
    }

    auto reply = message->ReceiveData();
    if (!reply) co_return;
    StoreResults(*reply);
    results->nowBannerID = campaignID;
    if (results->IsTutorial) co_await TutorialGachaSave();
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Gacha, results, {.updateHeader = false});
}

// Updates the player's data after a draw, and passes the results to the next screen.
void RecruitSceneController::StoreResults(const MessagePlayGacha::MessageReceiveData& reply) {
    auto player = UserDataManager::Instance();
    constexpr bool updatesHeader = false;
    player->UpdataUserPoint(reply.user_point, updatesHeader);
    player->UpdataUserItemList(reply.user_items);
    UserFootballerManager::Instance()->UpdateUserFootballers(reply.user_footballer);

    results->playGachaItemList = reply.gacha_result_list;
    results->playGachaBounsList = reply.gacha_bonus_list;
    results->FootballerMaxOver = !reply.footballers_user_presents.empty();
    results->ItemMaxOver = !reply.items_user_presents.empty();
}

// Lets a new player continue after their first draw has failed. The server may have made the draw even though
// its reply was lost, so the game checks this the next time it starts.
void RecruitSceneController::ContinueWithoutDraw() {
    StoreFirstDrawState(SaveDataUtility::LoginFirstScoutFlag);
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Home, nullptr, {.forcedChange = true});
}

// Marks the tutorial as complete, on the device and on the server, after a new player has recruited for the
// first time. If the request fails, the title screen repeats it the next time the game starts.
engine::Routine RecruitSceneController::TutorialGachaSave() {
    using Save = SaveDataUtility;
    constexpr int noDrawAvailable = 0;
    if (Save::GetInt(Save::KeyFirstScout) == noDrawAvailable) co_return;
    Save::Set(Save::KeyFirstScout, noDrawAvailable);
    Save::Set(Save::KeyTutorialFinish, Save::FirstTutorialFinishErrorFlag);
    Save::SaveUserData();

    const bool isSentToServer = co_await TutorialManager::Instance()->SetFinishInitTutorialApi();
    if (!isSentToServer) co_return;
    Save::Set(Save::KeyTutorialFinish, Save::FirstTutorialFinishFlag);
    Save::SaveUserData();
}

REGISTER_COMPONENT(RecruitSceneController)

}  // namespace game
