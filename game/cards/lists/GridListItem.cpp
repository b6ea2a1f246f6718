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
    // The card, its mask and its frames are made for smaller cells, so they are enlarged.
    transform().SetSize(equipmentCellSize);
    const glm::vec2 cardSize = ItemIcon->Object()->Parent()->transform.Size();
    for (const auto& part : Object()->Children()) {
        part->transform.SetAnchoredPosition(equipmentCellSize / 2.0f * glm::vec2(1, -1));
        part->transform.SetLocalScale({equipmentCellSize / cardSize, 1});
    }
}

REGISTER_COMPONENT(GridListItem)

}  // namespace game
