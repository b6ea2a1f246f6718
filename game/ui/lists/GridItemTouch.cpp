#include "game/ui/lists/GridItemTouch.h"

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "game/core/UISoundType.h"
#include "game/ui/widgets/ButtonCaller.h"

namespace game {

using Kind = ListSetBase::ListNodeType;

static constexpr const char* noItemAction = "アイテム選択時の処理が登録されていません。";

// Set-ups. A cell that is used again forgets what it did before. Whether it looks touchable is up to its
// list, which may have told it already.

void GridItemTouch::Begin(ListNodeType type, bool longTouch) {
    ListType = type;
    Type = EventType::None;
    IsPossibleTouch = true;
    IsPossibleLongTouch = longTouch;
    UserfootballerData = nullptr;
    UserItemData = nullptr;
    GridPositionType = FootballerGridPositionType::None;
    OnSelectedItemAction = ClickIconActionForUseItemlist = nullptr;
    OpenFootballerDetailAction = nullptr;
    ClickIconActionForSquad = nullptr;
    UpdateMemberListAction = nullptr;
    SetUserFootballerIDAction = ClickIconActionForItemlist = ClickLongIconActionForItemlist = nullptr;
}

void GridItemTouch::SetUpforSquadMemberList(const GridListNodeData& data, ListNodeType type,
                                            SquadClickAction clickAction, ItemAction idAction,
                                            FootballerAction memberListAction, DetailAction detailAction) {
    Begin(type, true);
    GridPositionType = data.GridPositionType;
    UserfootballerData = data.UserFootballer;
    ClickIconActionForSquad = std::move(clickAction);
    SetUserFootballerIDAction = std::move(idAction);
    UpdateMemberListAction = std::move(memberListAction);
    OpenFootballerDetailAction = std::move(detailAction);
}

void GridItemTouch::SetUpforRosterMemberList(const GridListNodeData& data, ListNodeType type,
                                             SelectAction selectAction, DetailAction detailAction,
                                             bool isPossibleTouchIcon) {
    Begin(type, true);
    UserfootballerData = data.UserFootballer;
    OnSelectedItemAction = std::move(selectAction);
    OpenFootballerDetailAction = std::move(detailAction);
    SetIconPossibleTouch(isPossibleTouchIcon);
    IsPossibleTouch = isPossibleTouchIcon;
}

void GridItemTouch::SetUpforTrainingMemberList(const GridListNodeData& data, ListNodeType type,
                                               SelectAction selectAction) {
    Begin(type, true);
    UserfootballerData = data.UserFootballer;
    OnSelectedItemAction = std::move(selectAction);
}

void GridItemTouch::SetUpforMuseumList(const GridListNodeData& data, ListNodeType type,
                                       SelectAction selectAction, DetailAction detailAction) {
    Begin(type, true);
    SetIconPossibleTouch(true);
    MasterFootballerData = data.FootballerMasterData;
    if (data.PossessionFlag) {
        OnSelectedItemAction = std::move(selectAction);
        OpenFootballerDetailAction = std::move(detailAction);
    }
}

void GridItemTouch::SetUpforItemList(std::shared_ptr<UserItem> item, ListNodeType type,
                                     ItemAction itemAction) {
    Begin(type, false);
    UserItemData = std::move(item);
    ClickIconActionForItemlist = std::move(itemAction);
}

void GridItemTouch::SetUpforItemList(std::shared_ptr<UserItem> item, ListNodeType type,
                                     SelectAction useItemAction) {
    Begin(type, false);
    UserItemData = std::move(item);
    ClickIconActionForUseItemlist = std::move(useItemAction);
}

void GridItemTouch::SetUpforEquipItemList(const GridListNodeData& data, ListNodeType type,
                                          ItemAction itemAction) {
    SetUpforItemList(data.UserItem, type, std::move(itemAction));
}

void GridItemTouch::SetUpforEmblemList(std::shared_ptr<UserItem> item, ListNodeType type,
                                       ItemAction itemAction, ItemAction longItemAction) {
    SetUpforItemList(std::move(item), type, std::move(itemAction));
    ClickLongIconActionForItemlist = std::move(longItemAction);
    IsPossibleLongTouch = true;
}

// Touches.

void GridItemTouch::OnPointerDown(engine::PointerEvent&) {
    if (!CanLongTouchForMultiTap) return;
    CanLongTouchForMultiTap = false;
    isHeld = true;
    Type = EventType::Pressed;
    StartTime = engine::Time::Now();
}

void GridItemTouch::OnPointerUp(engine::PointerEvent& event) {
    CanLongTouchForMultiTap = true;
    isHeld = false;
    if (CustomScroll::TouchStartPos != glm::vec2(0) && !CustomScroll::IsWithinTap(event.position))
        Type = EventType::None;
}

// Of a held cell that goes away no finger is lifted.
void GridItemTouch::OnDisabled() {
    if (std::exchange(isHeld, false)) CanLongTouchForMultiTap = true;
    Type = EventType::None;
}

void GridItemTouch::OnFrame() {
    if (!IsPossibleLongTouch) return;
    if (Type == EventType::Pressed && engine::Time::Now() - StartTime > CustomScroll::CheckTime) {
        Type = EventType::LongPress;
    } else if (Type == EventType::LongPress) {
        Type = EventType::None;
        if (ButtonCaller::IsRepeatedGuradBusy) return;
        ButtonCaller::RepeatedGurad();
        LongPress();
    }
}

void GridItemTouch::OnPointerClick(engine::PointerEvent&) {
    if (!IconButton->IsEnabled() || Type != EventType::Pressed) return;
    Type = EventType::None;
    if (!IsPossibleTouch || MaskImage->IsActiveAndEnabled()) return;
    UISoundTypeExtensions::Play(UISoundType::Tap);
    Tap();
}

void GridItemTouch::Tap() {
    switch (ListType) {
        case Kind::RosterList:
            OpenFootballerDetailAction(FootballerID(), GridPositionType);
            break;
        case Kind::RosterItem:
        case Kind::RosterSell:
        case Kind::TrainingEnhancementBase:
        case Kind::TrainingEnhancementMaterial:
        case Kind::TrainingLimitBreakBase:
        case Kind::TrainingLimitBreakMaterial:
            OnSelectedItemAction(FootballerID(), this);
            break;
        case Kind::SubstitudeFromReserveButton:
            SetActiveSelectFrame(true, 0);
            UpdateMemberListAction(UserfootballerData);
            break;
        case Kind::SubstitudeFromRoleChange:
            SetActiveSelectFrame(true, 0);
            if (!ClickIconActionForSquad) break;
            SetUserFootballerIDAction(FootballerID());
            ClickIconActionForSquad(FootballerID(), GridPositionType, InfoType::Down, true);
            break;
        case Kind::EquipmentItemList:
            SetActiveSelectFrame(true, 0);
            TapItem();
            break;
        case Kind::NormalItemList:
        case Kind::EmblemList:
        case Kind::UniformList:
            TapItem();
            break;
        case Kind::UseItemList:
            if (!ClickIconActionForUseItemlist) Debug::LogWarning(noItemAction);
            ClickIconActionForUseItemlist(ItemID(), this);
            break;
        case Kind::CollectionList:
            OpenFootballerDetailAction(MasterFootballerData.Id, GridPositionType);
            break;
        default:
            break;
    }
}

void GridItemTouch::TapItem() {
    if (!ClickIconActionForItemlist) Debug::LogWarning(noItemAction);
    ClickIconActionForItemlist(ItemID());
}

void GridItemTouch::LongPress() {
    switch (ListType) {
        case Kind::RosterList:
        case Kind::RosterItem:
        case Kind::RosterSell:
        case Kind::SubstitudeFromReserveButton:
        case Kind::SubstitudeFromRoleChange:
            OpenFootballerDetailAction(FootballerID(), GridPositionType);
            break;
        case Kind::CollectionList:
            OpenFootballerDetailAction(MasterFootballerData.Id, GridPositionType);
            break;
        case Kind::EmblemList:
        case Kind::UniformList:
            ClickLongIconActionForItemlist(ItemID());
            break;
        default:
            break;
    }
}

void GridItemTouch::BanMultiTap() {
    if (!std::exchange(isGuarded, true))
        ButtonCaller::SetupButton(Object(), ButtonCaller::ButtonType::Non, {});
}

// Looks.

GridItemTouch::Frame GridItemTouch::FrameOf(ListNodeType type) {
    switch (type) {
        case Kind::SubstitudeFromReserveButton:
        case Kind::SubstitudeFromRoleChange:
        case Kind::EquipmentItemList:
        case Kind::UseItemList:
        case Kind::EmblemList:
        case Kind::UniformList:
        case Kind::TrainingEnhancementBase:
        case Kind::TrainingLimitBreakBase:
            return Frame::Single;
        case Kind::RosterItem:
        case Kind::RosterSell:
        case Kind::TrainingEnhancementMaterial:
        case Kind::TrainingLimitBreakMaterial:
            return Frame::Numbered;
        default:
            return Frame::None;
    }
}

void GridItemTouch::SetActiveSelectFrame(bool isState, int selectedNum) {
    Frame frame = FrameOf(ListType);
    if (frame == Frame::Single) SelectFrameObjectSquad->SetActive(isState);
    if (frame != Frame::Numbered) return;
    SelectFrameObjectRoster->SetActive(isState);
    if (isState) RosterSelectNumText->SetText(std::to_string(selectedNum));
}

bool GridItemTouch::IsFrameActive() const {
    Frame frame = FrameOf(ListType);
    if (frame == Frame::None) return false;
    return (frame == Frame::Single ? SelectFrameObjectSquad : SelectFrameObjectRoster)->ActiveSelf();
}

void GridItemTouch::SetIconPossibleTouch(bool isState) {
    ColorReflector->SetEnabled(isState);
    MaskImage->SetEnabled(!isState);
}

REGISTER_COMPONENT(GridItemTouch)

}  // namespace game
