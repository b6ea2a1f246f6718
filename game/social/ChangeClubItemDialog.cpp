#include "game/social/ChangeClubItemDialog.h"

#include "engine/core/Register.h"
#include "game/core/Format.h"
#include "game/masterdata/item/ItemDatabaseExtention.h"
#include "game/net/UserDataManager.h"

namespace game {

void ClubItemCell::Show(ItemIcon::ViewType view, int newItemID, bool isChosen, engine::Action<int> listener) {
    if (std::exchange(itemID, newItemID) != newItemID) Card->SetupWithMasterData(view, itemID);
    Object()->name = Format(ItemTextFormat, itemID);
    Frame->SetActive(isChosen);
    onTouched = std::move(listener);
}

engine::Answer<int> ChangeClubItemDialog::Choose(ItemDatabase::ItemType type, int currentItemID) {
    using enum ItemDatabase::ItemType;
    current = chosen = currentItemID;
    for (const auto& item : UserDataManager::Instance()->AllUserItemList)
        if (ItemDatabase::Get(item->item_id).ItemType == static_cast<int>(type))
            owned.push_back(item->item_id);
    SetButtonInteractable(ButtonAreaType::OK, false);
    const bool isEmblem = type == Emblem;
    const auto view = isEmblem ? ItemIcon::ViewType::Emblems : ItemIcon::ViewType::Uniforms;
    const auto kind =
        isEmblem ? ListSetBase::ListNodeType::EmblemList : ListSetBase::ListNodeType::UniformList;
    ListSetBase::UpdateNode bind(this, [this, view](int index, ObjectPtr cell) {
        const int item = owned[static_cast<std::size_t>(index)];
        cell->Get<ClubItemCell>()->Show(view, item, item == chosen, {this, &ChangeClubItemDialog::OnTouched});
    });
    StartRoutine(
        Items->Show("UI/Club/Prefabs/ClubItemCell", {.type = kind, .columns = 3}, owned.size(), bind));
    const bool isMeant = co_await Ask();
    co_return isMeant ? chosen : 0;
}

void ChangeClubItemDialog::OnTouched(int itemID) {
    if (std::exchange(chosen, itemID) == itemID) return;
    SetUIButtonInteractable(ButtonAreaType::OK, chosen != current);
    Items->Rebind();
    OnChosen(itemID);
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
    NonSelectMessage->SetActive(false);
    NewEmblem->Object()->SetActive(true);
    NewEmblem->SetUp(ItemDatabaseExtention::GetEmblemId(itemID, 0), CameraSetter::DepthType::Non);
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

REGISTER_COMPONENT(ClubItemCell)
REGISTER_COMPONENT(ChangeClubProfileEmblemDialog)
REGISTER_COMPONENT(ChangeClubProfileUniformDialog)

}  // namespace game
