#include "game/home/missions/MissionSceneController.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/MenuDirection.h"

namespace game {

using State = MissionItemData::MissionState;

engine::Routine MissionSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    auto message = MessageGetUserMissions::New();
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return;  // an error dialog returns the player to the title screen

    co_await ShowMissions(reply);
    co_await SceneBase::OnStart();
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_MISSION, TutorialType::SubDialog);
}

engine::Routine MissionSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {.uppers = {UpperBlock}, .rights = {RightBlock}});
}

// Shows the missions in a reply of the server, and the number of rewards that can be collected.
engine::Routine MissionSceneController::ShowMissions(std::shared_ptr<Reply> reply) {
    ServerDisplayDetailsItemList = MissionItemData::CreateDisplayList(*reply);
    for (std::size_t tab = 0; tab < MissionBadgeObjects.size(); ++tab)
        MissionBadgeObjects[tab]->Show(MissionItemData::CountReceivable(
            ServerDisplayDetailsItemList, static_cast<MissionItemData::SelectTab>(tab)));
    co_await ShowTab();
}

engine::Routine MissionSceneController::ShowTab() {
    const auto tab = static_cast<MissionItemData::SelectTab>(CategorySelection->GetActive());
    DisplayDetailsItemList = MissionItemData::FilterByTab(ServerDisplayDetailsItemList, tab);
    ReceiveAllButton->SetInteractable(MissionItemData::CountReceivable(DisplayDetailsItemList, tab) > 0);

    ListSetBase::UpdateNode showMission(this, [this](int index, engine::Ptr<engine::SceneObject> node) {
        auto row = node->Get<MissionListItem>();
        row->ListIndex = index;
        row->SetupNode(DisplayDetailsItemList[static_cast<std::size_t>(index)],
                       {this, &MissionSceneController::OnClickMissionItem});
    });
    co_await RowList->Show("UI/Mission/Prefabs/MissionRow", {ListSetBase::ListNodeType::MissionList},
                           DisplayDetailsItemList.size(), showMission);
}

void MissionSceneController::OnClickMissionItem(int index) {
    if (IsWorking() || !Dialog::DialogObjects.empty()) return;
    RunIfIdle(ShowDetail(DisplayDetailsItemList[static_cast<std::size_t>(index)]));
}

// Shows the details of a mission. If it is completed, collects its reward at the same time. If that fails,
// the details close again.
engine::Routine MissionSceneController::ShowDetail(MissionItemData mission) {
    auto detail = MissionDetailDialog::GenerateForMissionDetail(mission);
    detail->RequestBegin();
    if (mission.State != State::ClearUnacquired) co_return;
    const bool hasReceivedReward = co_await ApiReceiveMissionReward({mission});
    if (!hasReceivedReward && detail) detail->RequestEnd();
}

void MissionSceneController::OnReceiveAll() {
    if (IsWorking()) return;
    std::vector<MissionItemData> completed;
    for (const auto& mission : DisplayDetailsItemList)
        if (mission.State == State::ClearUnacquired) completed.push_back(mission);
    RunIfIdle(ApiReceiveMissionReward(completed));
}

// Daily missions are reset at midnight. If the player completed one yesterday but didn't collect its reward
// in time, the reward is lost, and a message lists the mission.
engine::Task<bool> MissionSceneController::ApiReceiveMissionReward(std::vector<MissionItemData> completed) {
    List<int> ids;
    for (const auto& mission : completed) ids.push_back(mission.MissionId);
    auto message = MessageReceiveMissionReward::New({.user_mission_ids = ids});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;
    StartRoutine(ShowMissions(reply));  // don't wait until the list has changed

    std::string expired;
    for (const auto& mission : completed)
        if (!mission.IsReceived(*reply)) expired += mission.MissionName + "\n";
    if (expired.empty()) co_return true;

    // Missions whose rewards are missing from the reply have expired. If the request was repeated, however,
    // the player may have received the rewards at the first attempt.
    co_await CommonDialog::ShowMessage(message->IsRetry ? TextOf("NETWORK_ERROR_MAY_HAVE_COUNTED")
                                                        : expired + TextOf("MISSION_OVER"));
    co_return false;
}

REGISTER_COMPONENT(MissionSceneController)

}  // namespace game
