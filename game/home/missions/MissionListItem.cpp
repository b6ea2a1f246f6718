#include "game/home/missions/MissionListItem.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

bool IsItem(const std::shared_ptr<RewardData>& reward) {
    return reward->obj_type != static_cast<int>(LoginBonus::BonusType::Footballer);
}

}  // namespace

using State = MissionItemData::MissionState;

ItemIcon::ViewType MissionRewards::ItemView(State state) const {
    using enum ItemIcon::ViewType;
    if (!IsInList) return state == State::InProgress ? MissionProgress : MissionClear;
    switch (state) {
        case State::ClearUnacquired:
            return MissionListClear;
        case State::ClearGet:
            return MissionListGetItem;
        default:
            return MissionListProgress;
    }
}

void MissionRewards::Show(const MissionItemData& mission) {
    for (const auto& icon : ItemIconView) icon->Object()->SetActive(false);
    for (const auto& icon : FootballerIconView) icon->Object()->SetActive(false);
    for (const auto& effect : ClearEffectObjects) effect->SetActive(false);

    List<RewardData> items, footballers;
    for (const auto& reward : mission.Rewards) {
        auto& group = IsItem(reward) ? items : footballers;
        group.push_back(reward);
    }

    const std::size_t slotCount = ItemIconView.size();
    const std::size_t itemSlots = IsInList && !footballers.empty() ? slotCount - 1 : slotCount;
    const std::size_t itemCount = std::min(items.size(), itemSlots);
    const std::size_t cardCount =
        std::min({footballers.size(), FootballerIconView.size(), slotCount - itemCount});
    const bool isAlignedRight = IsInList && cardCount > 0;
    const std::size_t firstSlot = isAlignedRight ? slotCount - itemCount - cardCount : 0;

    const bool isInProgress = mission.State == State::InProgress;
    const ColorType amountColor =
        IsInList || isInProgress ? ColorType::Common_Text : ColorType::Common_Modest;
    for (std::size_t i = 0; i < itemCount; ++i) {
        if (items[i]->obj_id == 0) continue;  // leaves the slot empty
        const auto& icon = ItemIconView[firstSlot + i];
        icon->Object()->SetActive(true);
        constexpr bool isNew = false;
        icon->SetupWithMasterData(ItemView(mission.State), items[i]->obj_id, items[i]->obj_num, isNew);
        icon->ShowAmount(items[i]->obj_num, amountColor);
        if (IsInList) ClearEffectObjects[firstSlot + i]->SetActive(mission.State == State::ClearUnacquired);
    }

    // A footballer's card takes the place of an item icon.
    for (std::size_t i = 0; i < cardCount; ++i) {
        if (footballers[i]->obj_id == 0) continue;
        const auto& card = FootballerIconView[i];
        card->Object()->SetActive(true);
        card->SetupWithMasterData(FootballerIcon::ViewType::PresentList, footballers[i]->obj_id,
                                  FootballerSortType::Non);
        const bool isReceived = IsInList && mission.State == State::ClearGet;
        card->SetColor(isReceived ? ColorType::Mission_GrayOut : ColorType::Common_Text);
        const std::size_t slot = firstSlot + itemCount + i;
        card->transform().SetAnchoredPosition(ItemIconView[slot]->transform().AnchoredPosition());
        if (IsInList) ClearEffectObjects[slot]->SetActive(true);
    }
}

void MissionDisplay::Show(const MissionItemData& newMission) {
    mission = newMission;
    MissionIconMask->SetActive(mission.State != State::InProgress);
    MissionProgressText->SetText(TextOf("COMMON_PAGE", mission.MissionProgress, mission.MaxMissionProgress));
    Gauge->SetSilently(mission.ProgressRatio());
    GaugeImage->SetSprite(GageSprites[mission.ProgressRatio() < 1 ? 0 : 1]);
    DateIcon->Object()->SetActive(mission.End.has_value());
    OnFrame();
}

void MissionDisplay::OnFrame() {
    MissionDateText->SetText(mission.TimeText());
    DateIcon->SetSprite(DateSprites[mission.IsEndingSoon() ? 1 : 0]);
}

void MissionListItem::SetupNode(const MissionItemData& mission, Listener listener) {
    onClick = std::move(listener);
    MissionNameText->SetText(mission.MissionName);
    MissionDescriptionText->SetText(mission.MissionDescriptionText);
    Display->Show(mission);
    Rewards->Show(mission);

    const bool isReceivable = mission.State == State::ClearUnacquired;
    ReceiveMark->SetActive(isReceivable);
    for (const auto& effect : ClearEffects) effect->SetActive(isReceivable);
    TextSetter::SetColor(MissionDescriptionText,
                         isReceivable ? ColorType::Common_Text : ColorType::Common_Modest);

    const bool isReceived = mission.State == State::ClearGet;
    MissionMask->SetActive(isReceived);
    // A mission that only has a footballer as its reward has no check mark.
    ClearMark->SetActive(isReceived && std::ranges::any_of(mission.Rewards, IsItem));
}

engine::Ptr<MissionDetailDialog> MissionDetailDialog::GenerateForMissionDetail(
    const MissionItemData& mission) {
    auto dialog = Make<MissionDetailDialog>(Buttons::OK);
    dialog->MissionName->SetText(mission.MissionName);
    dialog->ExplanatoryText->SetText(mission.MissionDescriptionText);
    dialog->Display->Show(mission);
    dialog->Rewards->Show(mission);

    const bool isInProgress = mission.State == State::InProgress;
    dialog->ClearEffect->SetActive(!isInProgress);
    dialog->Gleam->SetActive(mission.State == State::ClearUnacquired);
    dialog->ClearMark->SetActive(mission.State == State::ClearGet);

    const std::string received = ColorTypeExtensions::GetColorTag(
        TextOf("MISSION_RECEIVED_REWARD"), ColorType::Championship_TournamentLine_Champion);
    dialog->Description->SetText(isInProgress ? TextOf("MISSION_CLEAR_MESSAGE") : received);
    return dialog;
}

REGISTER_COMPONENT(MissionRewards)
REGISTER_COMPONENT(MissionDisplay)
REGISTER_COMPONENT(MissionListItem)
REGISTER_COMPONENT(MissionDetailDialog)

}  // namespace game
