/*
 * Shows the club's emblem, kit and message, and runs one routine per button to change them. Each
 * routine waits for a dialog, sends the choice to the server and redraws the changed part after a
 * success. Emblem and kit are drawn from the user data in UserDataManager, so this data must be
 * updated before ShowEmblem or ShowUniform runs. The message and the two footballers come from the
 * data handed over by the previous scene and are kept in members.
 */
#include "game/social/ClubProfileSettingSceneController.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/delivery/ClubProfileDeliveryData.h"
#include "game/net/ProfileMessages.h"
#include "game/net/club/ItemDatabaseExtention.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/social/ChangeClubItemDialog.h"
#include "game/social/ChangeClubProfileMessageDialog.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"
#include "game/ui/screens/Loading.h"

namespace game {
namespace {

// Changes the club's emblem or kit, depending on the message type M. Returns true on success.
template <class M>
engine::Task<bool> ChangeEquippedItem(int itemID) {
    // Lasts until the function returns, so it covers both the request and the update of the user
    // data.
    LoadingScope loading;
    auto message = M::New({.equip_item_id = itemID});
    co_await message->Send();
    auto reply = message->ReceiveData();
    // ShowEmblem and ShowUniform take no item ID but read the user data, so the reply has to be
    // stored before the caller redraws.
    if (reply) UserDataManager::Instance()->UpdataUserData(reply->user);
    co_return reply != nullptr;
}

}  // namespace

engine::Routine ClubProfileSettingSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    auto scenes = GameSceneManager::Instance();
    // The settings come from the delivery data if there is any, otherwise from the deposited data.
    // The latter can hold another type, in which case the cast gives null. The default object at
    // the end guarantees that `settings` can be dereferenced below.
    auto settings = scenes->GetDeliveryData<ClubProfileUniformDeliveryData>();
    if (!settings)
        settings = std::dynamic_pointer_cast<ClubProfileUniformDeliveryData>(scenes->GetDepositedData());
    if (!settings) settings = std::make_shared<ClubProfileUniformDeliveryData>();
    footballers = {.first = settings->FootballerId1st,
                   .second = settings->FootballerId2nd,
                   .isCaptain = settings->IsCaptain};

    co_await engine::NextFrame();  // wait until ScrollMessage is initialized
    ShowEmblem();
    ShowUniform();
    // The base OnStart runs after the models have loaded, so the scene does not continue its start
    // with an empty image. The wait also ends if the kit is unknown, because the swap then returns
    // early.
    co_await engine::Until([this] { return !UniformFootballerImage->IsChanging(); });
    constexpr bool hasBackground = false;  // until the player changes the message
    ShowMessage(settings->Message, hasBackground);
    co_await SceneBase::OnStart();
}

void ClubProfileSettingSceneController::ShowEmblem() {
    TeamEmblem->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(*UserDataManager::Instance()->UserData),
                      CameraSetter::DepthType::Non);
}

void ClubProfileSettingSceneController::ShowUniform() {
    const auto& club = *UserDataManager::Instance()->UserData;
    // Combines the club's base kit and its equipped kit into the one item ID that both the models
    // and the icon use.
    const int kit = ItemDatabaseExtention::GetEquipId(club.base_uniform_id, club.equip_uniform_id);
    UniformFootballerImage->SetUp(footballers, kit);
    KitIcon->SetupWithMasterData(ItemIcon::ViewType::Uniforms, kit);
}

void ClubProfileSettingSceneController::ShowMessage(std::string message, bool hasBackground) {
    // The parameter is moved from here, so the lines below must use the member. ApiChangeMessage
    // later passes the member to the edit dialog as the current text.
    Message = std::move(message);
    MessageText->SetText(Message);
    // A blank message hides the bar and skips the setup of the scrolling text, so the previous
    // text is not replaced there but is no longer visible.
    MessageBar->SetActive(!Utility::IsBlank(Message));
    if (MessageBar->ActiveSelf()) ScrollMessage->Setup({Message}, hasBackground);
}

void ClubProfileSettingSceneController::OnButton(int destination) {
    // The order must match the numbers passed by the buttons: 2, for example, is MessageButton.
    // Other numbers do nothing. The three changes run as routines because they wait for dialogs
    // and replies, while OnButton returns at once.
    enum { ProfileButton, EmblemButton, MessageButton, UniformButton };
    if (destination == ProfileButton) GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfile);
    if (destination == EmblemButton) StartRoutine(ApiChangeEmblem());
    if (destination == MessageButton) StartRoutine(ApiChangeMessage());
    if (destination == UniformButton) StartRoutine(ApiChangeUniform());
}

engine::Routine ClubProfileSettingSceneController::ApiChangeEmblem() {
    const int emblemID = co_await ChangeClubProfileEmblemDialog::ChooseEmblem();
    // The dialog returns 0 instead of an item ID if nothing was chosen, so no request is sent.
    const bool isCancelled = emblemID == 0;
    if (isCancelled) co_return;
    const bool isChanged = co_await ChangeEquippedItem<MessageChangeUserEmblem>(emblemID);
    if (isChanged) ShowEmblem();
}

engine::Routine ClubProfileSettingSceneController::ApiChangeUniform() {
    // The dialog receives the same two footballers, so the player can judge a kit on the pair
    // shown on this screen.
    const int uniformID = co_await ChangeClubProfileUniformDialog::ChooseUniform(footballers);
    const bool isCancelled = uniformID == 0;
    if (isCancelled) co_return;
    const bool isChanged = co_await ChangeEquippedItem<MessageChangeUserUniform>(uniformID);
    if (!isChanged) co_return;
    // Declared before the swap starts and destroyed when the routine ends, so it spans the whole
    // wait below.
    LoadingScope touchLock(LoadingScope::Kind::Lock);  // until the new kit is visible
    ShowUniform();
    // Hands on the user data that ChangeEquippedItem has just updated, so this call must stay
    // behind the success check.
    TeamManager::Instance()->ChangeUniformSet(*UserDataManager::Instance()->UserData);
    co_await engine::Until([this] { return !UniformFootballerImage->IsChanging(); });
}

engine::Routine ClubProfileSettingSceneController::ApiChangeMessage() {
    const auto newMessage = co_await ChangeClubProfileMessageDialog::EditMessage(Message);
    // Null means that there is nothing to send. An empty text is not null: it is sent, and
    // ShowMessage then hides the bar.
    if (!newMessage) co_return;

    LoadingScope loading;
    auto request = MessageChangeUserMessage::New({.message = *newMessage});
    co_await request->Send();
    // Without this early release, the loading state would last until the routine ends and stay
    // active while the error dialog waits for the player.
    loading.Release();
    if (!request->IsSuccess) co_return;

    // A message rejected for its wording still counts as a successful request, so this needs its
    // own check after IsSuccess. The displayed message and the member stay unchanged.
    if (request->IsNgWord) {
        co_await CommonDialog::GenerateClose(TextOf("PROFILE_SETTING_MESSAGE_ERROR"))->Show();
        co_return;
    }
    constexpr bool hasBackground = true;
    ShowMessage(*newMessage, hasBackground);
}

REGISTER_COMPONENT(ClubProfileSettingSceneController)

}  // namespace game
