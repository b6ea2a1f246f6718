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
    if (!reply) co_return;  // the error dialog returns to the title
    co_await Rebuild(reply);
    co_await SceneBase::OnStart();
    StartRoutine(FollowDays());
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_MISSION, TutorialType::SubDialog);
}

// Fetches new missions when one of the current missions ends, usually at midnight. Waits a little longer than
// that, because the new missions may not be available immediately.
engine::Routine MissionSceneController::FollowDays() {
    constexpr double pause = 60;
    for (;;) {
        std::optional<DateTime> end;
        for (const auto& mission : ServerDisplayDetailsItemList)
            if (mission.End > MenuUtility::CurrentTime() && (!end || mission.End < end)) end = mission.End;
        if (!end) co_return;
        co_await MenuUtility::WaitFor(end->AddSeconds(pause));
        auto message = MessageGetUserMissions::New();
        message->SetMode(RequestMode::Silent);
        // If the player receives a reward during the request, the reply is outdated, so the request is
        // repeated.
        std::shared_ptr<Reply> before;
        while (before = latest, co_await message->Send(),
               !message->IsSuccess || IsWorking() || latest != before)
            co_await engine::UnscaledSeconds(pause);
        RunIfIdle(Rebuild(message->ReceiveData()));
    }
}

engine::Routine MissionSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {}, {RightBlock}, {}, nullptr, true);
}

engine::Routine MissionSceneController::Rebuild(std::shared_ptr<Reply> reply) {
    latest = reply;
    ServerDisplayDetailsItemList = MissionItemData::CreateDisplayList(*reply);
    for (std::size_t tab = 0; tab < MissionBadgeObjects.size(); ++tab)
        MissionBadgeObjects[tab]->Show(MissionItemData::CountReceivable(
            ServerDisplayDetailsItemList, static_cast<MissionItemData::SelectTab>(tab)));
    co_await ShowTab();
}

engine::Routine MissionSceneController::ShowTab() {
    const auto tab = static_cast<MissionItemData::SelectTab>(CategorySelection->GetActive());
    DisplayDetailsItemList = MissionItemData::InTab(ServerDisplayDetailsItemList, tab);
    ReceiveAllButton->SetInteractable(MissionItemData::CountReceivable(DisplayDetailsItemList, tab) > 0);
    co_await RowList->Show("UI/Mission/Prefabs/MissionRow", {ListSetBase::ListNodeType::MissionList},
                           DisplayDetailsItemList.size(),
                           {this, [this](int index, engine::Ptr<engine::SceneObject> node) {
                                auto row = node->Get<MissionListItem>();
                                row->ListIndexShown = index;
                                row->SetupNode(DisplayDetailsItemList[static_cast<std::size_t>(index)],
                                               {this, &MissionSceneController::OnClickMissionItem});
                            }});
    RowList->GetNothingText()->SetText(TextOf("MISSION_NOTHING"));
}

void MissionSceneController::OnClickMissionItem(int index) {
    if (IsWorking() || !Dialog::DialogObjects.empty()) return;
    RunIfIdle(ShowDetail(DisplayDetailsItemList[static_cast<std::size_t>(index)]));
}

engine::Routine MissionSceneController::ShowDetail(MissionItemData mission) {
    if (mission.State == State::ClearUnacquired && !co_await ApiReceiveMissionReward({mission})) co_return;
    MissionDetailDialog::GenerateForMissionDetail(mission)->RequestBegin();
}

void MissionSceneController::OnReceiveAll() {
    if (IsWorking()) return;
    std::vector<MissionItemData> earned;
    for (const auto& mission : DisplayDetailsItemList)
        if (mission.State == State::ClearUnacquired) earned.push_back(mission);
    RunIfIdle(ApiReceiveMissionReward(earned));
}

// Daily missions end at midnight. If the player completed one yesterday but didn't receive the reward, the
// reward is lost and the mission has restarted.
engine::Task<bool> MissionSceneController::ApiReceiveMissionReward(std::vector<MissionItemData> earned) {
    List<int> ids;
    for (const auto& mission : earned) ids.push_back(mission.MissionId);
    auto message = MessageReceiveMissionReward::New({.user_mission_ids = ids});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;
    co_await Rebuild(reply);
    std::string expired;
    for (const auto& mission : earned)
        if (!mission.IsReceived(*reply)) expired += mission.MissionName + "\n";
    // If the reply to the first attempt was lost, that attempt may still have delivered the rewards before
    // midnight.
    if (!expired.empty())
        co_await CommonDialog::ShowMessage(message->IsRetry ? TextOf("NETWORK_ERROR_MAY_HAVE_COUNTED")
                                                            : expired + TextOf("MISSION_OVER"));
    co_return expired.empty();
}

REGISTER_COMPONENT(MissionSceneController)

}  // namespace game
