#include "game/social/ClubProfileSettingSceneController.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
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
#include "game/ui/screens/MenuDirection.h"

namespace game {
namespace {

// Changes the club's emblem or kit, depending on the message type M. Returns true on success.
template <class M>
engine::Task<bool> ChangeEquippedItem(int itemID) {
    LoadingScope loading;
    auto message = M::New({.equip_item_id = itemID});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (reply) UserDataManager::Instance()->UpdataUserData(reply->user);
    co_return reply != nullptr;
}

}  // namespace

engine::Routine ClubProfileSettingSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground(true, Background);
    auto scenes = GameSceneManager::Instance();
    auto delivery = scenes->GetDeliveryData<ClubProfileUniformDeliveryData>();
    if (!delivery)
        delivery = std::dynamic_pointer_cast<ClubProfileUniformDeliveryData>(scenes->GetDepositedData());
    if (!delivery) delivery = std::make_shared<ClubProfileUniformDeliveryData>();
    footballers = {.first = delivery->FootballerId1st,
                   .second = delivery->FootballerId2nd,
                   .isCaptain = delivery->IsCaptain};

    co_await engine::NextFrame();  // wait until ScrollMessage is initialized
    ShowEmblem();
    ShowUniform();
    co_await engine::Until([this] { return !UniformFootballerImage->IsChanging(); });
    ShowMessage(delivery->Message);
    co_await SceneBase::OnStart();
}

engine::Routine ClubProfileSettingSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {TopBlock}, {LeftBlock}, {RightBlock}, {}, nullptr,
                                                true);
}

void ClubProfileSettingSceneController::ShowEmblem() {
    TeamEmblem->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(*UserDataManager::Instance()->UserData),
                      CameraSetter::DepthType::Non);
}

void ClubProfileSettingSceneController::ShowUniform() {
    const auto& club = *UserDataManager::Instance()->UserData;
    const int kit = ItemDatabaseExtention::GetEquipId(club.base_uniform_id, club.equip_uniform_id);
    UniformFootballerImage->SetUp(footballers, kit);
    KitIcon->SetupWithMasterData(ItemIcon::ViewType::Uniforms, kit);
}

void ClubProfileSettingSceneController::ShowMessage(std::string message) {
    Message = std::move(message);
    MessageText->SetText(Message);
    TopBlock->SetActive(!Message.empty());
    if (TopBlock->ActiveSelf()) ScrollMessage->Setup({Message}, false);
}

void ClubProfileSettingSceneController::OnButton(int destination) {
    enum { ProfileButton, EmblemButton, MessageButton, UniformButton };
    if (destination == ProfileButton) GameSceneManager::Instance()->ChangeScene(GameSceneName::ClubProfile);
    if (destination == EmblemButton) StartRoutine(ApiChangeEmblem());
    if (destination == MessageButton) StartRoutine(ApiChangeMessage());
    if (destination == UniformButton) StartRoutine(ApiChangeUniform());
}

engine::Routine ClubProfileSettingSceneController::ApiChangeEmblem() {
    const int chosen = co_await ChangeClubProfileEmblemDialog::ChangeEmblem();
    if (chosen == 0) co_return;
    const bool isChanged = co_await ChangeEquippedItem<MessageChangeUserEmblem>(chosen);
    if (isChanged) ShowEmblem();
}

engine::Routine ClubProfileSettingSceneController::ApiChangeUniform() {
    const int chosen = co_await ChangeClubProfileUniformDialog::ChangeUniform(footballers);
    if (chosen == 0) co_return;
    const bool isChanged = co_await ChangeEquippedItem<MessageChangeUserUniform>(chosen);
    if (!isChanged) co_return;
    ShowUniform();
    TeamManager::Instance()->ChangeUniformSet(*UserDataManager::Instance()->UserData);
}

engine::Routine ClubProfileSettingSceneController::ApiChangeMessage() {
    const auto newMessage = co_await ChangeClubProfileMessageDialog::ChangeMessage(Message);
    if (!newMessage) co_return;

    LoadingScope loading;
    auto request = MessageChangeUserMessage::New({.message = *newMessage});
    co_await request->Send();
    loading.Release();
    if (!request->IsSuccess) co_return;

    if (request->IsNgWord)
        co_await CommonDialog::ShowMessage(TextOf("PROFILE_SETTING_MESSAGE_ERROR"));
    else
        ShowMessage(*newMessage);
}

REGISTER_COMPONENT(ClubProfileSettingSceneController)

}  // namespace game
