#include "game/shop/UseUserItemDialog.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/core/Utility.h"
#include "game/net/club/UserDataManager.h"
#include "game/shop/OwnedItems.h"
#include "game/ui/screens/CommonHeaderController.h"

namespace game {

void UseUserItemListItem::SetupItem(const UserItem& item, engine::Action<int> newOnUse) {
    const ItemMaster master = ItemDatabase::Get(item.item_id);
    itemID = item.item_id;
    onUse = std::move(newOnUse);
    Title->SetText(TextOf(master.NameTk));
    Count->SetText("x" + std::to_string(item.num));
    Description->SetText(TextOf(master.DescriptionTk));
    Item->SetupWithMasterData(ItemIcon::ViewType::PresentList, item.item_id);
    ExpirationView->SetupExpiration(ExpirationViewSet::PurposeType::Use, std::string(master.ValidityDt));
}

UseUserItemDialog::Items UseUserItemDialog::UsableItems(ItemDatabase::ItemType type) {
    Items usable = OwnedItems::FindUnexpired([type](const UserItem& item, const ItemMaster& master) {
        return item.num > 0 && master.ItemType == static_cast<int>(type);
    });
    // Sort the items by expiry date. Items without an expiry date come last.
    std::stable_sort(usable.begin(), usable.end(), [](const auto& a, const auto& b) {
        auto key = [](const UserItem& item) {
            const ItemMaster master = ItemDatabase::Get(item.item_id);
            const std::string expiry(master.ValidityDt);
            return std::tuple(expiry.empty(), expiry, master.TradeType, item.item_id);
        };
        return key(*a) < key(*b);
    });
    return usable;
}

engine::Task<int> UseUserItemDialog::Choose(Items items) {
    auto dialog = Make<UseUserItemDialog>(Buttons::Close);
    auto chosen = std::make_shared<int>(0);
    engine::Action<int> use(dialog, [dialog, chosen](int id) {
        *chosen = id;
        dialog->RequestEnd(ButtonAreaType::OK);
    });
    dialog->StartRoutine(dialog->Rows->Show(
        "UI/Shop/Prefabs/UseItemRow", {ListSetBase::ListNodeType::FriendList}, items.size(),
        {dialog, [items, use](int index, ObjectPtr row) {
             row->Get<UseUserItemListItem>()->SetupItem(*items[static_cast<std::size_t>(index)], use);
         }}));
    co_await dialog->Show();
    co_return *chosen;
}

void UseUserItemDialog::OnFrame() {
    auto header = CommonHeaderController::Instance();
    auto player = UserDataManager::Instance();
    const int vitality = header->NowLocalVitality, maxVitality = player->GetMaxVitality();
    ActionPointValueText->SetText(Utility::Separate(vitality) + "/" + Utility::Separate(maxVitality));
    ActionPointGauge->SetSilently(
        maxVitality > 0 ? std::min(1.0f, static_cast<float>(vitality) / static_cast<float>(maxVitality)) : 0);
    ActionPointRemainArea->SetActive(vitality < maxVitality);
    ActionPointRemainTimeText->SetText(header->RemainTime);
}

REGISTER_COMPONENT(UseUserItemListItem)
REGISTER_COMPONENT(UseUserItemDialog)

}  // namespace game
