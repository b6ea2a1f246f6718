#include "game/shop/ItemConfirmDialog.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"

namespace game {

using Purpose = ExpirationViewSet::PurposeType;

ItemConfirmDialog::DialogPtr ItemConfirmDialog::GenerateForItemDetailsInItems(int itemID, int count) {
    auto dialog = Make<ItemConfirmDialog>(Buttons::OK);
    dialog->SetItem(itemID, count);
    dialog->ExpirationView->SetupExpiration(Purpose::Use, std::string(ItemDatabase::Get(itemID).ValidityDt));
    return dialog;
}

ItemConfirmDialog::DialogPtr ItemConfirmDialog::GenerateForReceiveConfirmInPresentList(
    const UserPresent& present) {
    auto dialog = Make<ItemConfirmDialog>(Buttons::Selection);
    dialog->SetButtonText(ButtonAreaType::Cancel, "PRESENTLIST_BUTTON_RECEIVE_NO");
    dialog->SetPresent(present, "PRESENTLIST_RECEIVE_SINGLE_CONFIRM");
    dialog->ExpirationView->SetupExpiration(Purpose::Receive, present.expire_dt);
    return dialog;
}

ItemConfirmDialog::DialogPtr ItemConfirmDialog::GenerateForReceiveSuccessInPresentList(
    const UserPresent& present) {
    auto dialog = Make<ItemConfirmDialog>(Buttons::OK);
    dialog->SetPresent(present, "PRESENTLIST_RECEIVE_SINGLE_SUCCESS");
    dialog->ExpirationView->SetupExpiration(Purpose::Receive, "");
    return dialog;
}

void ItemConfirmDialog::SetPresent(const UserPresent& present, const std::string& textKeyPrefix) {
    const bool isFootballer = present.obj_type == UserPresent::ObjType::Footballer;
    if (isFootballer)
        SetFootballer(present.obj_id);
    else
        SetItem(present.obj_id, present.obj_count);
    Description->SetText(TextOf(textKeyPrefix + (isFootballer ? "_FOOTBALLER" : "_ITEM")));
}

// Displays an item with its name and description. The count is hidden for a single item.
void ItemConfirmDialog::SetItem(int itemID, int count) {
    const ItemMaster item = ItemDatabase::Get(itemID);
    Name->SetText(TextOf(item.NameTk));
    Description->SetText(TextOf(item.DescriptionTk));
    Count->Object()->SetActive(count > 1);
    Count->SetText(TextOf("COMMON_COUNT", count));

    FootballerSkillIconParent->SetActive(false);
    Footballer->Object()->SetActive(false);
    const bool isEmblem = item.ItemType == static_cast<int>(ItemDatabase::ItemType::Emblem);
    const char* imageSuffix = isEmblem ? ItemIcon::AddNoSizeIconName : ItemIcon::AddLargeIconName;
    Item->SetupShopWithMasterData(ItemIcon::ViewType::Shop, item.IconName + imageSuffix, itemID);
}

// Displays a footballer's card with his name and skills.
void ItemConfirmDialog::SetFootballer(int footballerID) {
    const FootballerMaster card = FootballerDatabase::Get(footballerID);
    constexpr bool isLongName = false;
    Name->SetText(FootballerDatabaseExtension::GetVisibleName(card, isLongName));
    Count->Object()->SetActive(false);

    const auto skills = FootballerDatabaseExtension::GetSkillList(card);
    constexpr bool isOpenSkillDialog = true;
    for (std::size_t i = 0; i < FootballerSkillIcons.size(); ++i) {
        if (i < skills.size())
            FootballerSkillIcons[i]->Setup(skills[i], isOpenSkillDialog);
        else
            FootballerSkillIcons[i]->SetupNon();
    }

    Item->Object()->SetActive(false);
    Footballer->SetupWithMasterData(FootballerIcon::ViewType::PresentList, footballerID,
                                    FootballerSortType::Non);
}

// Waits for the images before the dialog becomes visible.
engine::Routine ItemConfirmDialog::OnRegisted() {
    co_await ButtonDialog::OnRegisted();
    while (Item->InProcess() || Footballer->InProcess()) co_await engine::NextFrame();
}

REGISTER_COMPONENT(ItemConfirmDialog)

}  // namespace game
