#include "game/home/missions/MissionListItem.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {

using State = MissionItemData::MissionState;

void MissionRewards::Show(const MissionItemData& mission) {
    for (const auto& icon : ItemIconView) icon->Object()->SetActive(false);
    for (const auto& icon : FootballerIconView) icon->Object()->SetActive(false);
    auto isFootballer = [](const auto& reward) {
        return reward->obj_type == static_cast<int>(LoginBonus::BonusType::Footballer);
    };
    const std::size_t itemSlots =
        ItemIconView.size() - (std::ranges::any_of(mission.Rewards, isFootballer) ? 1 : 0);
    std::size_t slot = 0;
    for (const auto& reward : mission.Rewards) {
        if (isFootballer(reward) || slot >= itemSlots) continue;
        const auto& icon = ItemIconView[slot++];
        icon->Object()->SetActive(true);
        icon->SetupWithMasterData(ItemIcon::ViewType::LoginBonus, reward->obj_id, reward->obj_num, false);
        icon->ShowAmount(reward->obj_num);
    }
    auto card = FootballerIconView.begin();
    for (const auto& reward : mission.Rewards) {
        if (!isFootballer(reward) || card == FootballerIconView.end() || slot >= ItemIconView.size())
            continue;
        (*card)->Object()->SetActive(true);
        (*card)->SetupWithMasterData(FootballerIcon::ViewType::PresentList, reward->obj_id,
                                     FootballerSortType::Non);
        (*card++)->transform().SetAnchoredPosition(ItemIconView[slot++]->transform().AnchoredPosition());
    }
}

void MissionDisplay::Show(const MissionItemData& newMission) {
    mission = newMission;
    MissionProgressText->SetText(TextOf("COMMON_PAGE", mission.MissionProgress, mission.MaxMissionProgress));
    Gauge->SetSilently(mission.ProgressRatio());
    GaugeImage->SetSprite(GageSprites[mission.ProgressRatio() < 1 ? 0 : 1]);
    DateIcon->SetActive(mission.End.has_value());
    OnFrame();
}

void MissionDisplay::OnFrame() { MissionDateText->SetText(mission.TimeText()); }

void MissionListItem::SetupNode(const MissionItemData& mission, Listener listener) {
    onClick = std::move(listener);
    MissionNameText->SetText(mission.MissionName);
    MissionDescriptionText->SetText(mission.MissionDescriptionText);
    Display->Show(mission);
    Rewards->Show(mission);
    const bool isReceivable = mission.State == State::ClearUnacquired;
    Display->Object()->SetActive(!isReceivable);
    ReceiveMark->SetActive(isReceivable);
    for (const auto& effect : ClearEffects) effect->SetActive(isReceivable);
    TextSetter::SetColor(MissionDescriptionText,
                         isReceivable ? ColorType::Common_Text : ColorType::Common_Modest);
    ClearMark->SetActive(mission.State == State::ClearGet);
}

engine::Ptr<MissionDetailDialog> MissionDetailDialog::GenerateForMissionDetail(
    const MissionItemData& mission) {
    auto dialog = Make<MissionDetailDialog>(Buttons::OK);
    dialog->MissionName->SetText(mission.MissionName);
    dialog->ExplanatoryText->SetText(mission.MissionDescriptionText);
    dialog->Display->Show(mission);
    dialog->Rewards->Show(mission);
    dialog->ClearEffect->SetActive(mission.State == State::ClearUnacquired);
    dialog->ClearMark->SetActive(mission.State == State::ClearGet);
    dialog->Description->SetText(
        TextOf(mission.State == State::InProgress ? "MISSION_CLEAR_MESSAGE" : "MISSION_RECEIVED_REWARD"));
    return dialog;
}

REGISTER_COMPONENT(MissionRewards)
REGISTER_COMPONENT(MissionDisplay)
REGISTER_COMPONENT(MissionListItem)
REGISTER_COMPONENT(MissionDetailDialog)

}  // namespace game
