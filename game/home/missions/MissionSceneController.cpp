#include "game/home/missions/MissionSceneController.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/tutorial/TutorialManager.h"
#include "game/ui/MenuUtility.h"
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
    StartRoutine(FetchNewMissions());
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_MISSION, TutorialType::SubDialog);
}

// Fetches the new missions whenever one of the current missions ends, usually at midnight. Waits one more
// minute, because the new missions may not be available immediately.
engine::Routine MissionSceneController::FetchNewMissions() {
    constexpr double delay = 60;
    while (const auto end = NextMissionEnd()) {
        co_await MenuUtility::WaitFor(end->AddSeconds(delay));
        auto message = MessageGetUserMissions::New();
        message->SetMode(RequestMode::Silent);

        // Retry if the request fails, or if the reply is outdated because the player has collected a reward
        // in the meantime.
        bool isUpToDate = false;
        while (!isUpToDate) {
            const std::shared_ptr<Reply> previous = latestReply;
            co_await message->Send();
            isUpToDate = message->IsSuccess && !IsWorking() && latestReply == previous;
            if (!isUpToDate) co_await engine::UnscaledSeconds(delay);
        }
        RunIfIdle(ShowMissions(message->ReceiveData()));
    }
}

// Returns the time when the next mission ends, or std::nullopt if no mission has an end date in the future.
std::optional<DateTime> MissionSceneController::NextMissionEnd() const {
    std::optional<DateTime> next;
    for (const auto& mission : ServerDisplayDetailsItemList) {
        const bool isInFuture = mission.End > MenuUtility::CurrentTime();
        if (isInFuture && (!next || mission.End < next)) next = mission.End;
    }
    return next;
}

engine::Routine MissionSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {.uppers = {UpperBlock}, .rights = {RightBlock}});
}

// Stores a reply of the server, and shows its missions and the number of rewards that can be collected.
engine::Routine MissionSceneController::ShowMissions(std::shared_ptr<Reply> reply) {
    latestReply = reply;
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
    RowList->GetNothingText()->SetText(TextOf("MISSION_NOTHING"));
}

void MissionSceneController::OnClickMissionItem(int index) {
    if (IsWorking() || !Dialog::DialogObjects.empty()) return;
    RunIfIdle(ShowDetail(DisplayDetailsItemList[static_cast<std::size_t>(index)]));
}

engine::Routine MissionSceneController::ShowDetail(MissionItemData mission) {
    if (mission.State == State::ClearUnacquired) {
        const bool hasReceivedReward = co_await ApiReceiveMissionReward({mission});
        if (!hasReceivedReward) co_return;
    }
    MissionDetailDialog::GenerateForMissionDetail(mission)->RequestBegin();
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
    StartRoutine(ShowMissions(reply));  // don't wait: the dialog opens while the list changes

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
