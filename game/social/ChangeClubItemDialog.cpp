#include "game/social/ChangeClubItemDialog.h"

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/masterdata/item/ItemDatabaseExtention.h"
#include "game/net/UserDataManager.h"
#include "game/shop/ItemConfirmDialog.h"

namespace game {

engine::Answer<int> ChangeClubItemDialog::Choose(ItemDatabase::ItemType type, int currentItemID) {
    using enum ItemDatabase::ItemType;
    current = chosen = currentItemID;
    for (const auto& item : UserDataManager::Instance()->AllUserItemList)
        if (ItemDatabase::Get(item->item_id).ItemType == static_cast<int>(type)) owned.push_back(item);
    SetButtonInteractable(ButtonAreaType::OK, false);
    const auto kind =
        type == Emblem ? ListSetBase::ListNodeType::EmblemList : ListSetBase::ListNodeType::UniformList;
    const auto setUp =
        type == Emblem ? &GridListItem::SetUpForEmblemList : &GridListItem::SetUpForUniformList;
    ListSetBase::UpdateNode bind(this, [this, kind, setUp](int index, ObjectPtr node) {
        const auto& item = owned[static_cast<std::size_t>(index)];
        auto cell = node->Get<GridListItem>();
        node->name = Format(GridListItem::ItemTextFormat, item->item_id);
        ((*cell).*setUp)(item, kind, {this, &ChangeClubItemDialog::OnTouched},
                         {this, &ChangeClubItemDialog::DisplayItemInformation});
        cell->GetGridItemTouch()->SetActiveSelectFrame(item->item_id == chosen, 0);
    });
    StartRoutine(
        Items->Show("UI/Other/Prefabs/ItemGridItem", {.type = kind, .columns = 3}, owned.size(), bind));
    const bool isMeant = co_await Ask();
    co_return isMeant ? chosen : 0;
}

void ChangeClubItemDialog::OnTouched(int itemID) {
    if (std::exchange(chosen, itemID) == itemID) return;
    SetUIButtonInteractable(ButtonAreaType::OK, chosen != current);
    for (const auto& cell : Items->GridItemList)
        cell->GetGridItemTouch()->SetActiveSelectFrame(cell->ID == chosen, 0);
    OnChosen(itemID);
}

void ChangeClubItemDialog::DisplayItemInformation(int itemID) {
    for (const auto& item : owned)
        if (item->item_id == itemID)
            if (auto details = ItemConfirmDialog::GenerateForItemDetailsInItems(itemID, item->num))
                return details->RequestBegin();
}

engine::Answer<int> ChangeClubProfileEmblemDialog::ChangeEmblem() {
    auto dialog = Make<ChangeClubProfileEmblemDialog>(Buttons::Selection);
    if (!dialog) co_return 0;
    const auto club = UserDataManager::Instance()->UserData;
    dialog->OldEmblem->SetUp(ItemDatabaseExtention::GetUserDataEmblemId(*club), CameraSetter::DepthType::Non);
    dialog->NewEmblem->Object()->SetActive(false);
    const int chosen = co_await dialog->Choose(
        ItemDatabase::ItemType::Emblem,
        ItemDatabaseExtention::GetEquipId(club->base_emblem_id, club->equip_emblem_id));
    co_return chosen;
}

void ChangeClubProfileEmblemDialog::OnChosen(int itemID) {
    const int emblem = ItemDatabaseExtention::GetValidEmblem(itemID);
    NonSelectMessage->SetActive(emblem == 0);
    NewEmblem->Object()->SetActive(emblem > 0);
    NewEmblem->SetUp(emblem, CameraSetter::DepthType::Non);
}

engine::Answer<int> ChangeClubProfileUniformDialog::ChangeUniform(Wearers wearers) {
    auto dialog = Make<ChangeClubProfileUniformDialog>(Buttons::Selection);
    if (!dialog) co_return 0;
    const auto club = UserDataManager::Instance()->UserData;
    const int current = ItemDatabaseExtention::GetEquipId(club->base_uniform_id, club->equip_uniform_id);
    dialog->wearers = wearers;
    dialog->OnChosen(current);
    const int chosen = co_await dialog->Choose(ItemDatabase::ItemType::Uniform, current);
    co_return chosen;
}

REGISTER_COMPONENT(ChangeClubProfileEmblemDialog)
REGISTER_COMPONENT(ChangeClubProfileUniformDialog)

}  // namespace game
