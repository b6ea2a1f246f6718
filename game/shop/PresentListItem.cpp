#include "game/shop/PresentListItem.h"

#include "engine/core/Register.h"
#include "game/core/TextManager.h"
#include "game/ui/MenuUtility.h"

namespace game {

void PresentListItem::SetupNotReceived(const UserPresent& present, engine::Action<int> newOnTouched) {
    SetPresent(present);
    onTouched = std::move(newOnTouched);
    Visual->SetAlpha(1);
    Date->SetText(MenuUtility::GetDateText(present.create_dt));
    ExpirationView->SetupExpiration(ExpirationViewSet::PurposeType::Receive, present.expire_dt);
}

// Displays a present from the history. Presents that expired before the player opened them are dimmed.
void PresentListItem::SetupReceived(const UserPresent& present) {
    SetPresent(present);
    onTouched = nullptr;
    Date->SetText("");

    const auto openedAt = MenuUtility::ConvertServerTimeToClientTime(present.open_dt);
    const auto expiresAt = MenuUtility::ConvertServerTimeToClientTime(present.expire_dt);
    const bool isReceived = !expiresAt || (openedAt && *openedAt < *expiresAt);
    constexpr float dimmed = 0.6f;
    Visual->SetAlpha(isReceived ? 1 : dimmed);
    if (isReceived)
        ExpirationView->SetupReceived(present.open_dt);
    else
        ExpirationView->SetupExpiration(ExpirationViewSet::PurposeType::Receive, present.expire_dt);
}

// Displays the content of the present, and the reason it was sent.
void PresentListItem::SetPresent(const UserPresent& present) {
    id = present.id;
    constexpr bool isLongName = true;
    Title->SetText(present.GetName(isLongName));
    Description->SetText(TextOf(present.reason_tk));
    Count->SetText(TextOf("COMMON_COUNT", present.obj_count));

    const bool isFootballer = present.obj_type == UserPresent::ObjType::Footballer;
    Item->Object()->SetActive(!isFootballer);
    Footballer->Object()->SetActive(isFootballer);
    if (isFootballer)
        Footballer->SetupWithMasterData(FootballerIcon::ViewType::PresentList, present.obj_id,
                                        FootballerSortType::Non);
    else
        Item->SetupWithMasterData(ItemIcon::ViewType::PresentList, present.obj_id);
}

REGISTER_COMPONENT(PresentListItem)

}  // namespace game
