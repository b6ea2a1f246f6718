/*
 * Fills one result entry with either a footballer or an item, and opens the matching details on a
 * tap. Setup stores the type and ID from which OnClick chooses the dialog, so a click before Setup
 * does nothing.
 */
#include "game/recruit/presentation/GachaListItem.h"

#include "engine/core/Register.h"
#include "game/footballers/detail/FootballerDetailDialog.h"
#include "game/shop/ItemConfirmDialog.h"

namespace game {

void GachaListItem::Setup(int objType, int id) {
    ID = id;
    // The cast depends on the order of ListItem: 2 becomes Footballer, while 0 becomes Non, which
    // hides both icons and disables the button.
    ListType = static_cast<ListItem>(objType);
    Footballer->Object()->SetActive(ListType == ListItem::Footballer);
    Item->Object()->SetActive(ListType == ListItem::Item);
    ButtonArea->SetInteractable(ListType != ListItem::Non);

    if (ListType == ListItem::Footballer)
        Footballer->SetupWithMasterData(FootballerIcon::ViewType::Result, id, FootballerSortType::Total);
    else if (ListType == ListItem::Item)
        Item->SetupWithMasterData(ItemIcon::ViewType::Result, id);
    else
        Debug::LogError("ない桁:", id);
}

void GachaListItem::OnClick() {
    if (ListType == ListItem::Footballer) {
        constexpr int level = 1;
        FootballerDetailDialog::GenerateForLevelSet(ID, level)->RequestBegin();
    } else if (ListType == ListItem::Item) {
        constexpr int count = 0;  // not displayed
        ItemConfirmDialog::GenerateForItemDetailsInItems(ID, count)->RequestBegin();
    }
}

REGISTER_COMPONENT(GachaListItem)

}  // namespace game
