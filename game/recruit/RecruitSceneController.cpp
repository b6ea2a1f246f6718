#include "game/recruit/RecruitSceneController.h"

#include "engine/core/Register.h"
#include "game/core/SaveDataUtility.h"
#include "game/core/SoundLoadHelper.h"
#include "game/core/TextManager.h"
#include "game/core/WithinInt.h"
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

// A draw without a price costs none of the player's cash.
GachaConfirmDialog::Cost PlayGachaCheck(const GachaEventList::Draw& draw) {
    using Purpose = GachaConfirmDialog::PurposeType;
    const int means = draw.CostID > 0 ? draw.CostID : CostIcon::Cash;
    GachaConfirmDialog::Cost price{.purpose = means == CostIcon::Coins  ? Purpose::Coin
                                              : means == CostIcon::Cash ? Purpose::Cash
                                                                        : Purpose::Ticket,
                                   .itemID = means,
                                   .held = GachaEventList::Held(means)};
    price.left = WithinInt(double(price.held) - draw.Cost);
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
    // Who comes back from a draw still hears this screen's music.
    if (!delivery || delivery->IsTutorial || scenes->PrevSceneName() == GameSceneName::Home)
        SoundLoadHelper::GachaSoundLoad();
    if (!delivery) delivery = std::make_shared<PlayGachDeliveryData>();
    const bool isFree = !delivery->IsTutorial;
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(true, GachaBackgournd, true, isFree,
                                                                        isFree, isFree);
    // A request that fails leads back to the title by its own dialog: the screen stays hidden.
    if (!co_await GetGachaListInfo()) co_return;
    if (delivery->IsTutorial && !UIController->Shown()) {  // nothing to draw from
        GoOnWithoutDraw();
        co_return;
    }
    co_await engine::Until([] { return !SoundLoadHelper::IsLoading(); });
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::Scout, TutorialType::Sub);
}

engine::Answer<bool> RecruitSceneController::GetGachaListInfo() {
    auto player = UserDataManager::Instance();
    if (!co_await player->GetItemlistData() || !co_await player->GetUserPointData(false)) co_return false;
    auto campaigns = MessageGetGachaList::New();
    co_await campaigns->Send();
    auto reply = campaigns->ReceiveData();
    if (!reply) co_return false;
    auto draws = MessageGetGachaMarquee::New();
    draws->MayBeRefused = true;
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
    LoadingHold hold(LoadingHold::Kind::Lock);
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

// The carousel has brought another campaign.
engine::Routine RecruitSceneController::StartEnter() {
    {
        LoadingHold hold(LoadingHold::Kind::Lock);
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
    co_await CommonDialog::Tell(TextOf("COMMON_EVENT_FINISH"));
    if (delivery->IsTutorial)
        GoOnWithoutDraw();
    else
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Scout, nullptr, false, true, false);
}

// Who has too little cash can't press. Too few coins or tickets are explained by the question.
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
    if (button == SimpleGachaButton || button == DozenGachaButton) Work(Recruit(button == SimpleGachaButton));
    if (button == HistoryButton) Work(GachaHistroyDialog::Open());
    if (button == DetailsButton) Work(GachaDetailsDialog::Open(*event));
}

// What was shown and asked is what is drawn and paid, whatever the carousel does meanwhile. Nobody buys coins
// for a campaign that has ended.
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
    LoadingHold hold;
    auto message = MessagePlayGacha::New({.gacha_id = draw.GachaId,
                                          .consume_item_id = draw.CostID,
                                          .play_times = draw.PlayTimes,
                                          .gacha_campaign_id = campaignID});
    message->MayBeRefused = delivery->IsTutorial;
    if (delivery->IsTutorial) KeepFirstDraw(SaveDataUtility::SentFirstScoutFlag);
    co_await message->Send();
    if (message->MayBeRefused && message->IsRefused()) {
        hold.Release();
        co_await CommonDialog::Tell(TextOf("NETWORK_ERROR_REFUSED"));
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

// Nobody is held up on the way to his club. It may be that the draw has counted, and its reply was lost: the
// next start asks whether it is still due.
void RecruitSceneController::GoOnWithoutDraw() {
    KeepFirstDraw(SaveDataUtility::LoginFirstScoutFlag);
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Home, nullptr, false, true, true);
}

// First of all the device knows that it is done. When the server can't be told now, the title does it later.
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
