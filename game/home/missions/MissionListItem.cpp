/*
 * Fills the rows of the mission list and the mission detail dialog. SetupNode and
 * GenerateForMissionDetail both pass the mission to a MissionDisplay, for progress and time, and
 * to a MissionRewards, for the reward slots, and set their own texts and marks from its state.
 * MissionRewards serves both places, and IsInList switches its layout and look. MissionDisplay
 * keeps a copy of the mission to refresh the time on each frame.
 */
#include "game/home/missions/MissionListItem.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/design/TextSetter.h"

namespace game {
namespace {

// Every type other than a footballer counts as an item. The type numbers of mission rewards are
// compared with those of login bonuses, so the two must agree.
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
    // Everything is hidden first because the code below only switches on what it uses. Without
    // this, a row that is set up again would keep icons of its previous mission.
    for (const auto& icon : ItemIconView) icon->Object()->SetActive(false);
    for (const auto& icon : FootballerIconView) icon->Object()->SetActive(false);
    for (const auto& effect : ClearEffectObjects) effect->SetActive(false);

    List<RewardData> items, footballers;
    for (const auto& reward : mission.Rewards) {
        auto& group = IsItem(reward) ? items : footballers;
        group.push_back(reward);
    }

    const bool endsWithFootballer = IsInList && !footballers.empty();
    const std::size_t slotCount = ItemIconView.size();
    const std::size_t itemSlots = endsWithFootballer ? slotCount - 1 : slotCount;
    const std::size_t itemCount = std::min(items.size(), itemSlots);
    const std::size_t cardCount =
        std::min({footballers.size(), FootballerIconView.size(), slotCount - itemCount});
    // A list row with a footballer is aligned to the right end. With four slots, two items and one
    // footballer, itemSlots is 3 and firstSlot is 1, so the items take slots 1 and 2 and the card
    // takes slot 3. In all other cases, filling starts at slot 0. In the details no slot is
    // reserved, so four items leave a cardCount of 0.
    const std::size_t firstSlot = endsWithFootballer ? slotCount - itemCount - cardCount : 0;

    for (std::size_t i = 0; i < itemCount; ++i) ShowItem(*items[i], mission.State, firstSlot + i);
    for (std::size_t i = 0; i < cardCount; ++i)
        ShowFootballer(FootballerIconView[i], *footballers[i], mission.State, firstSlot + itemCount + i);
}

void MissionRewards::ShowItem(const RewardData& reward, State state, std::size_t slot) {
    if (reward.obj_id == 0) return;  // leaves the slot empty
    const auto& icon = ItemIconView[slot];
    icon->Object()->SetActive(true);
    constexpr bool isNew = false;
    icon->SetupWithMasterData(ItemView(state), reward.obj_id, reward.obj_num, isNew);
    // Only the details dim the amount, since the list dims a received row as a whole with
    // MissionMask.
    const bool isDimmed = !IsInList && state != State::InProgress;
    icon->ShowAmount(reward.obj_num, isDimmed ? ColorType::Common_Modest : ColorType::Common_Text);
    // The effects only exist in the list, so they must not be indexed in the details.
    if (IsInList) ClearEffectObjects[slot]->SetActive(state == State::ClearUnacquired);
}

// Shows a footballer's card in place of an item icon.
void MissionRewards::ShowFootballer(const engine::Ptr<FootballerIcon>& card, const RewardData& reward,
                                    State state, std::size_t slot) {
    if (reward.obj_id == 0) return;
    card->Object()->SetActive(true);
    card->SetupWithMasterData(FootballerIcon::ViewType::PresentList, reward.obj_id, FootballerSortType::Non);
    const bool isReceived = IsInList && state == State::ClearGet;
    card->SetColor(isReceived ? ColorType::Mission_GrayOut : ColorType::Common_Text);
    // A card has no fixed place. It moves to the item icon of its slot, which stays hidden but
    // still provides the position.
    card->transform().SetAnchoredPosition(ItemIconView[slot]->transform().AnchoredPosition());
    if (IsInList) ClearEffectObjects[slot]->SetActive(true);
}

void MissionDisplay::Show(const MissionItemData& newMission) {
    // The copy has to be made before ShowTime, which reads it here and again on each frame. This
    // lets the end date turn into a countdown without another call of Show.
    mission = newMission;
    MissionIconMask->SetActive(mission.State != State::InProgress);
    MissionProgressText->SetText(TextOf("COMMON_PAGE", mission.MissionProgress, mission.MaxMissionProgress));
    Gauge->SetSilently(mission.ProgressRatio());
    // A mission without a positive maximum has a ratio of 1 and therefore gets the full sprite.
    GaugeImage->SetSprite(GageSprites[mission.ProgressRatio() < 1 ? 0 : 1]);
    DateIcon->Object()->SetActive(mission.End.has_value());
    ShowTime();
}

void MissionDisplay::ShowTime() {
    MissionDateText->SetText(mission.TimeText());
    DateIcon->SetSprite(DateSprites[mission.IsEndingSoon() ? 1 : 0]);
}

// ListIndex isn't set here. The caller has to assign it, because OnClick passes it to the listener
// to identify the row.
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
    // Both completed states get the text for a received reward, so a mission passed in as
    // ClearUnacquired shows it together with the gleam, but without the check mark.
    dialog->Description->SetText(isInProgress ? TextOf("MISSION_CLEAR_MESSAGE") : received);
    return dialog;
}

REGISTER_COMPONENT(MissionRewards)
REGISTER_COMPONENT(MissionDisplay)
REGISTER_COMPONENT(MissionListItem)
REGISTER_COMPONENT(MissionDetailDialog)

}  // namespace game
