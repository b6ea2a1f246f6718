/*
 * Fills a cell in two halves: the icon shows the card, and GridItemTouch receives the handlers for
 * it. Each set-up picks the view and the matching touch set-up, records the ID of what is shown,
 * and ends with BanMultiTap. The icons arrive through OnCreatedPrefab and are used without a
 * check, so that has to happen before any set-up.
 */
#include "game/ui/lists/GridListItem.h"

#include "engine/core/Register.h"

namespace game {

using CardView = FootballerIcon::ViewType;
using ItemView = ItemIcon::ViewType;

// Takes the ID of the player's own footballer, not of the master data, so data.UserFootballer must
// be set.
void GridListItem::ShowFootballer(const GridListNodeData& data, CardView view, FootballerSortType sort,
                                  FootballerGridPositionType position, TeamType teamType) {
    ID = data.UserFootballer->id;
    FootballerIcon->SetupWithUserData(view, ID, sort, position, teamType);
}

// The ID is that of the kind of item, and the count comes from the player's stock. The last
// argument is true only if new_flag is After.
void GridListItem::ShowItem(const std::shared_ptr<UserItem>& item, ItemView view) {
    ID = item->item_id;
    ItemIcon->SetupWithMasterData(view, ID, item->num, item->new_flag == UserItem::NewFlag::After);
}

// The only set-up that passes a grid position and a team type on to the card; the other footballer
// lists pass None for both.
void GridListItem::SetUpForSquadMemberList(const GridListNodeData& data, ListNodeType type,
                                           FootballerSortType sortType, TeamType teamType,
                                           Touch::SquadClickAction clickAction, Touch::ItemAction idAction,
                                           Touch::FootballerAction memberListAction,
                                           Touch::DetailAction detailAction) {
    ShowFootballer(data, CardView::SquadRoster, sortType, data.GridPositionType, teamType);
    GridItemTouch->SetUpforSquadMemberList(data, type, std::move(clickAction), std::move(idAction),
                                           std::move(memberListAction), std::move(detailAction));
    GridItemTouch->BanMultiTap();
}

// isPossibleTouchIcon goes only to the touch half; the card is set up the same way whatever its
// value.
void GridListItem::SetUpForRosterMemberList(const GridListNodeData& data, ListNodeType type,
                                            FootballerSortType sortType, Touch::SelectAction selectAction,
                                            Touch::DetailAction detailAction, bool isPossibleTouchIcon) {
    ShowFootballer(data, CardView::SquadRoster, sortType, FootballerGridPositionType::None, TeamType::None);
    GridItemTouch->SetUpforRosterMemberList(data, type, std::move(selectAction), std::move(detailAction),
                                            isPossibleTouchIcon);
    GridItemTouch->BanMultiTap();
}

// Takes no detail handler, unlike the roster list, though the card looks the same.
void GridListItem::SetUpForTrainingMemberList(const GridListNodeData& data, ListNodeType type,
                                              FootballerSortType sortType, Touch::SelectAction selectAction) {
    ShowFootballer(data, CardView::SquadRoster, sortType, FootballerGridPositionType::None, TeamType::None);
    GridItemTouch->SetUpforTrainingMemberList(data, type, std::move(selectAction));
    GridItemTouch->BanMultiTap();
}

// Shares the touch set-up of the roster list and differs in the card view. The final true means
// that cells here are set up as touchable in every case.
void GridListItem::SetUpForSellFootballerConfirmList(const GridListNodeData& data, ListNodeType type,
                                                     FootballerSortType sortType,
                                                     Touch::SelectAction selectAction,
                                                     Touch::DetailAction detailAction) {
    ShowFootballer(data, CardView::SellConfirm, sortType, FootballerGridPositionType::None, TeamType::None);
    GridItemTouch->SetUpforRosterMemberList(data, type, std::move(selectAction), std::move(detailAction),
                                            true);
    GridItemTouch->BanMultiTap();
}

// Works from master data alone, because the museum also shows footballers the player doesn't have.
// UserFootballer is therefore not read here.
void GridListItem::SetUpForMuseumList(const GridListNodeData& data, ListNodeType type,
                                      FootballerSortType sortType, Touch::SelectAction selectAction,
                                      Touch::DetailAction detailAction) {
    // The cell's ID is the ability id, while the icon below is looked up by the master id. The two
    // must not be swapped.
    ID = data.FootballerMasterData.AbilityId;
    FootballerIcon->SetupWithMasterData(
        data.PossessionFlag ? CardView::Museum_Released : CardView::Museum_NotReleased,
        data.FootballerMasterData.Id, sortType);
    GridItemTouch->SetUpforMuseumList(data, type, std::move(selectAction), std::move(detailAction));
    GridItemTouch->BanMultiTap();
}

void GridListItem::SetUpForItemList(std::shared_ptr<UserItem> item, ListNodeType type,
                                    Touch::ItemAction itemAction) {
    // The card has to be filled before item is moved into the touch set-up, since the pointer is
    // empty after the move. The same order holds in the other lists that take an item.
    ShowItem(item, ItemView::Items);
    GridItemTouch->SetUpforItemList(std::move(item), type, std::move(itemAction));
    GridItemTouch->BanMultiTap();
}

// Same card and touch set-up as the item list; only the type of the handler differs.
void GridListItem::SetUpForUseItemList(std::shared_ptr<UserItem> item, ListNodeType type,
                                       Touch::SelectAction useItemAction) {
    ShowItem(item, ItemView::Items);
    GridItemTouch->SetUpforItemList(std::move(item), type, std::move(useItemAction));
    GridItemTouch->BanMultiTap();
}

void GridListItem::SetUpForEquipItemList(const GridListNodeData& data, ListNodeType type,
                                         Touch::ItemAction itemAction) {
    // Passes the equipment type itself instead of type, so the cell gets its size whatever the
    // caller passes. The item comes from the entry, so data.UserItem must be set.
    ChangeNodeObjectSize(ListNodeType::EquipmentItemList);
    ShowItem(data.UserItem, ItemView::EquipmentChange);
    GridItemTouch->SetUpforEquipItemList(data, type, std::move(itemAction));
    GridItemTouch->BanMultiTap();
}

// Takes a second handler for long presses, which the plain item list doesn't have.
void GridListItem::SetUpForEmblemList(std::shared_ptr<UserItem> item, ListNodeType type,
                                      Touch::ItemAction itemAction, Touch::ItemAction longItemAction) {
    ShowItem(item, ItemView::Emblems);
    GridItemTouch->SetUpforEmblemList(std::move(item), type, std::move(itemAction),
                                      std::move(longItemAction));
    GridItemTouch->BanMultiTap();
}

void GridListItem::SetUpForUniformList(std::shared_ptr<UserItem> item, ListNodeType type,
                                       Touch::ItemAction itemAction, Touch::ItemAction longItemAction) {
    ShowItem(item, ItemView::Uniforms);
    GridItemTouch->SetUpforUniformList(std::move(item), type, std::move(itemAction),
                                       std::move(longItemAction));
    GridItemTouch->BanMultiTap();
}

void GridListItem::SetTouchRejectPanel(bool isActive) {
    // The button is optional. The mask is switched even if there is none.
    if (auto button = PossibleRayCastObject->Get<engine::Button>()) button->SetInteractable(isActive);
    MaskImage->SetEnabled(isActive);
}

void GridListItem::ChangeNodeObjectSize(ListNodeType type) {
    // For other types the cell keeps whatever size it has.
    if (type != ListNodeType::EquipmentItemList) return;
    transform().SetSize({253, 211});
    engine::Transform& icon = ItemIcon->transform();
    // Anchors in opposite corners, with no offset and no size difference, stretch the icon over
    // its whole parent, so it follows the new size.
    icon.SetAnchors({0, 0}, {1, 1});
    icon.SetAnchoredPosition({0, 0});
    icon.SetSizeDelta({0, 0});
}

// Receives the created icons by the name of their placeholder, so the two names here must match
// those in the prefab. An unknown name only logs a warning. The instance must not be null, not
// even for that warning.
void GridListItem::OnCreatedPrefab(std::string name, engine::Ptr<engine::SceneObject> instance) {
    if (name == "ItemIcon")
        ItemIcon = instance->Get<game::ItemIcon>();
    else if (name == "FootballerIcon")
        FootballerIcon = instance->Get<game::FootballerIcon>();
    else
        Debug::LogWarning("Invalid name=[", name, "] instance=", instance->name);
}

REGISTER_COMPONENT(GridListItem)

}  // namespace game
