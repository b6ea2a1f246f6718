#include "game/cards/lists/GridListItem.h"

#include "engine/core/Register.h"

namespace game {
namespace {

constexpr glm::vec2 equipmentCellSize{253, 211};

}  // namespace

void GridListItem::ShowFootballer(int userFootballerID, game::FootballerIcon::ViewType view,
                                  FootballerSortType sort, FootballerGridPositionType position,
                                  TeamType teamType) {
    ID = userFootballerID;
    FootballerIcon->SetupWithUserData(view, ID, sort, position, teamType);
}

// Shows one of the player's items. The view EquipmentChange uses larger cells.
void GridListItem::ShowItem(const UserItem& item, game::ItemIcon::ViewType view) {
    ID = item.item_id;
    Object()->name = "Item" + std::to_string(ID);
    ItemIcon->SetupWithMasterData(view, ID, item.num, item.new_flag == UserItem::NewFlag::After);

    if (view != game::ItemIcon::ViewType::EquipmentChange) return;
    transform().SetSize(equipmentCellSize);
    engine::Transform& icon = ItemIcon->transform();
    icon.SetAnchors({0, 0}, {1, 1});
    icon.SetAnchoredPosition({0, 0});
    icon.SetSizeDelta({0, 0});
}

REGISTER_COMPONENT(GridListItem)

}  // namespace game
