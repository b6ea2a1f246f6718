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

// If a draw has no price, it is treated as a draw that costs 0 cash.
GachaConfirmDialog::Cost PlayGachaCheck(const GachaEventList::Draw& draw) {
    using Purpose = GachaConfirmDialog::PurposeType;
    const int costID = draw.CostID > 0 ? draw.CostID : CostIcon::Cash;
    GachaConfirmDialog::Cost price{.purpose = costID == CostIcon::Coins  ? Purpose::Coin
                                              : costID == CostIcon::Cash ? Purpose::Cash
                                                                         : Purpose::Ticket,
                                   .itemID = costID,
                                   .held = GachaEventList::GetOwnedAmount(costID)};
    price.left = ClampToInt(double(price.held) - draw.Cost);
    return price;
}

void KeepFirstDraw(int state) {
    SaveDataUtility::Set(SaveDataUtility::KeyFirstScout, state);
    SaveDataUtility::SaveUserData();
}

}  // namespace

engine::Routine RecruitSceneController::OnStart() {
    TutorialManager::Instance()->MaskRectTransforms = TutorialAnchors;
    auto scenes = GameSceneManager::Instance();
    delivery = scenes->GetDeliveryData<PlayGachDeliveryData>();
    // When the player returns from a draw, the sounds are still loaded and the music is still playing.
    if (!delivery || delivery->IsTutorial || scenes->PrevSceneName() == GameSceneName::Home)
        SoundLoadHelper::GachaSoundLoad();
    if (!delivery) delivery = std::make_shared<PlayGachDeliveryData>();
    const bool isFree = !delivery->IsTutorial;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(true, GachaBackgournd, true, isFree,
                                                                        isFree, isFree);
    // If a request fails, its error dialog returns to the title, and this screen stays hidden.
    if (!co_await GetGachaListInfo()) co_return;
    if (delivery->IsTutorial && !UIController->Shown()) {  // no campaign for the first draw
        GoOnWithoutDraw();
        co_return;
    }
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::Scout, TutorialType::Sub);
}

engine::Task<bool> RecruitSceneController::GetGachaListInfo() {
    auto player = UserDataManager::Instance();
    if (!co_await player->GetItemlistData() || !co_await player->GetUserPointData(false)) co_return false;
    auto campaigns = MessageGetGachaList::New();
    co_await campaigns->Send();
    auto reply = campaigns->ReceiveData();
    if (!reply) co_return false;
    auto draws = MessageGetGachaMarquee::New();
    draws->IsRefusalExpected = true;
    co_await draws->Send();
    if (auto others = draws->ReceiveData()) FooterInfoList = others->marquee_list;
    if (!draws->IsSuccess && !draws->IsRefused()) co_return false;

    co_await UIController->SetUp(
        GachaEventList::ListOf(*reply, ConfigDatabase::GetConfigKeyInt("GACHA_TUTORIAL_ID"),
                               delivery->IsTutorial),
        delivery->nowBannerID);
    UpdateGachaInfo();
    HistoryButton->SetActive(!delivery->IsTutorial);
    const bool isAny = UIController->Shown() != nullptr;
    Nothing->SetActive(!isAny);
    for (const auto& object : {UpperBlock, LeftBlock, RightBlockButton, BannerImageCanvas->Object()})
        object->SetActive(isAny);
    co_return true;
}

engine::Routine RecruitSceneController::OnEntranceDirection() {
    LoadingScope hold(LoadingScope::Kind::Lock);
    const engine::RoutineHandle pictures = StartRoutine(UIController->LoadBannerImages());
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {}, {RightBlock}, {}, nullptr, true);
    co_await pictures;
    StartRoutine(BannerCommonAnimation::CloseFade(BannerImageCanvas, LoadingImageCanvas));
    co_await MenuDirection::EnterScreenByMoving(this, {}, {LeftBlock}, {RightBlockButton}, {MiddelBlock},
                                                nullptr, true);
    StartFooterMove(FooterInfoList);
    auto carousel = UIController->BannerAnimationController;
    carousel->StartRoutine(
        carousel->StartBannerAnimationCheck({this, [this] { StartRoutine(StartEnter()); }}));
}

// Called when the carousel has moved to another campaign.
engine::Routine RecruitSceneController::StartEnter() {
    {
        LoadingScope hold(LoadingScope::Kind::Lock);
        for (bool isEnter : {false, true}) {
            co_await MenuDirection::EnterScreenByMoving(this, {}, {LeftBlock}, {RightBlockButton},
                                                        {MiddelBlock}, nullptr, isEnter);
            if (isEnter) break;
            UIController->BannerAnimationController->ResetBannerInfo();
            UpdateGachaInfo();
        }
    }
    const GachaEventList* event = UIController->Shown();
    if (event && event->IsOver()) co_await TellEnd();
}

engine::Routine RecruitSceneController::TellEnd() {
    co_await CommonDialog::ShowMessage(TextOf("COMMON_EVENT_FINISH"));
    if (delivery->IsTutorial)
        GoOnWithoutDraw();
    else
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Scout, nullptr, false, true, false);
}

// Buttons are disabled if the player doesn't have enough cash. If coins or tickets are missing, the
// confirmation dialog explains this instead.
void RecruitSceneController::UpdateGachaInfo() {
    const GachaEventList* event = UIController->Shown();
    DetailsButton->SetActive(event && event->IsToll && !delivery->IsTutorial);
    if (!event) return;
    auto check = [](const engine::Ptr<GachaDrawButton>& button, const GachaEventList::Draw& draw) {
        const auto price = PlayGachaCheck(draw);
        button->Button->SetInteractable(price.CanPay() ||
                                        price.purpose != GachaConfirmDialog::PurposeType::Cash);
    };
    check(UIController->SimpleGachaButton, event->Single);
    check(UIController->DozenGachaButton, event->Dozen);
}

void RecruitSceneController::OnButton(int destination) {
    using enum Buttontype;
    const auto button = static_cast<Buttontype>(destination);
    const GachaEventList* event = UIController->Shown();
    if (IsWorking() || !event) return;
    if (button == SimpleGachaButton || button == DozenGachaButton)
        RunIfIdle(Recruit(button == SimpleGachaButton));
    if (button == HistoryButton) RunIfIdle(GachaHistroyDialog::Open());
    if (button == DetailsButton) RunIfIdle(GachaDetailsDialog::Open(*event));
}

// Uses a copy of the campaign, because the carousel may move before the player confirms the draw. Checks
// whether the campaign has ended before offering coins, so that nobody buys coins for a draw that is no
// longer available.
engine::Routine RecruitSceneController::Recruit(bool isSingle) {
    const GachaEventList event = *UIController->Shown();
    const GachaEventList::Draw draw = isSingle ? event.Single : event.Dozen;
    if (!delivery->IsTutorial) {
        const auto price = PlayGachaCheck(draw);
        if (!event.IsOver() && !co_await GachaConfirmDialog::Ask(price)) co_return;
        if (event.IsOver()) {
            co_await TellEnd();
            co_return;
        }
        if (!price.CanPay()) {
            CommonHeaderController::Instance()->OnBuyButton();
            co_return;
        }
    }
    co_await GetPlayGachaList(event.GachaId, draw);
}

engine::Routine RecruitSceneController::GetPlayGachaList(int campaignID, GachaEventList::Draw draw) {
    LoadingScope hold;
    auto message = MessagePlayGacha::New({.gacha_id = draw.GachaId,
                                          .consume_item_id = draw.CostID,
                                          .play_times = draw.PlayTimes,
                                          .gacha_campaign_id = campaignID});
    message->IsRefusalExpected = delivery->IsTutorial;
    if (delivery->IsTutorial) KeepFirstDraw(SaveDataUtility::SentFirstScoutFlag);
    co_await message->Send();
    if (message->IsRefusalExpected && message->IsRefused()) {
        hold.Release();
        co_await CommonDialog::ShowMessage(TextOf("NETWORK_ERROR_REFUSED"));
        GoOnWithoutDraw();
    }
    if (message->IsCampaignOver) {
        hold.Release();
        co_await TellEnd();
    }
    auto reply = message->ReceiveData();
    if (!reply) co_return;
    auto player = UserDataManager::Instance();
    player->UpdataUserPoint(reply->user_point, false);
    player->UpdataUserItemList(reply->user_items);
    UserFootballerManager::Instance()->UpdateUserFootballers(reply->user_footballer);
    delivery->playGachaItemList = reply->gacha_result_list;
    delivery->playGachaBounsList = reply->gacha_bonus_list;
    delivery->FootballerMaxOver = !reply->footballers_user_presents.empty();
    delivery->ItemMaxOver = !reply->items_user_presents.empty();
    delivery->nowBannerID = campaignID;
    if (delivery->IsTutorial) co_await TutorialGachaSave();
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Gacha, delivery, false, false, false);
}

// If the first draw fails, a new player must still be able to continue. The draw may have been made even if
// the reply was lost, so the server is asked at the next start.
void RecruitSceneController::GoOnWithoutDraw() {
    KeepFirstDraw(SaveDataUtility::LoginFirstScoutFlag);
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Home, nullptr, false, true, true);
}

// First records on the device that the draw has been made. If the server can't be informed now, the title
// screen does this at the next start.
engine::Routine RecruitSceneController::TutorialGachaSave() {
    using Save = SaveDataUtility;
    if (Save::GetInt(Save::KeyFirstScout) == 0) co_return;
    Save::Set(Save::KeyFirstScout, 0);
    Save::Set(Save::KeyTutorialFinish, Save::FirstTutorialFinishErrorFlag);
    Save::SaveUserData();
    if (!co_await TutorialManager::Instance()->SetFinishInitTutorialApi()) co_return;
    Save::Set(Save::KeyTutorialFinish, Save::FirstTutorialFinishFlag);
    Save::SaveUserData();
}

REGISTER_COMPONENT(RecruitSceneController)

}  // namespace game
