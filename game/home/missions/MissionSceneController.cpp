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
    if (!reply) co_return;  // its dialog leads to the title
    co_await Rebuild(reply);
    co_await SceneBase::OnStart();
    StartRoutine(FollowDays());
    co_await TutorialManager::Instance()->PlayCoroutine(TutorialID::HK_MISSION, TutorialType::SubDialog);
}

// Whoever stays here past midnight sees the new day's missions; they may come a moment after the end of the
// old ones.
engine::Routine MissionSceneController::FollowDays() {
    constexpr double pause = 60;
    for (;;) {
        std::optional<DateTime> end;
        for (const auto& mission : ServerDisplayDetailsItemList)
            if (mission.End > MenuUtility::CurrentTime() && (!end || mission.End < end)) end = mission.End;
        if (!end) co_return;
        co_await MenuUtility::WaitFor(end->AddSeconds(pause));
        auto message = MessageGetUserMissions::New();
        message->BeQuiet();
        // What he receives meanwhile isn't in the reply.
        std::shared_ptr<Reply> before;
        while (before = latest, co_await message->Send(),
               !message->IsSuccess || IsWorking() || latest != before)
            co_await engine::UnscaledSeconds(pause);
        Work(Rebuild(message->ReceiveData()));
    }
}

engine::Routine MissionSceneController::OnEntranceDirection() {
    co_await MenuDirection::EnterScreenByMoving(this, {UpperBlock}, {}, {RightBlock}, {}, nullptr, true);
}

engine::Routine MissionSceneController::Rebuild(std::shared_ptr<Reply> reply) {
    latest = reply;
    ServerDisplayDetailsItemList = MissionItemData::CreateDisplayList(*reply);
    for (std::size_t tab = 0; tab < MissionBadgeObjects.size(); ++tab)
        MissionBadgeObjects[tab]->Show(MissionItemData::Receivable(
            ServerDisplayDetailsItemList, static_cast<MissionItemData::SelectTab>(tab)));
    co_await ShowTab();
}

engine::Routine MissionSceneController::ShowTab() {
    const auto tab = static_cast<MissionItemData::SelectTab>(CategorySelection->GetActive());
    DisplayDetailsItemList = MissionItemData::InTab(ServerDisplayDetailsItemList, tab);
    ReceiveAllButton->SetInteractable(MissionItemData::Receivable(DisplayDetailsItemList, tab) > 0);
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
    Work(ShowDetail(DisplayDetailsItemList[static_cast<std::size_t>(index)]));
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
    Work(ApiReceiveMissionReward(earned));
}

// A day's missions end with it: what was earned yesterday and is received today has begun anew.
engine::Answer<bool> MissionSceneController::ApiReceiveMissionReward(std::vector<MissionItemData> earned) {
    List<int> ids;
    for (const auto& mission : earned) ids.push_back(mission.MissionId);
    auto message = MessageReceiveMissionReward::New({.user_mission_ids = ids});
    co_await message->Send();
    auto reply = message->ReceiveData();
    if (!reply) co_return false;
    co_await Rebuild(reply);
    std::string late;
    for (const auto& mission : earned)
        if (!mission.IsReceived(*reply)) late += mission.MissionName + "\n";
    // Asked again after a lost reply: the first try may have brought them before midnight.
    if (!late.empty())
        co_await CommonDialog::Tell(message->IsRepeated ? TextOf("NETWORK_ERROR_MAY_HAVE_COUNTED")
                                                        : late + TextOf("MISSION_OVER"));
    co_return late.empty();
}

REGISTER_COMPONENT(MissionSceneController)

}  // namespace game
