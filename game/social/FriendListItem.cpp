/*
 * Fills a row from a FriendListItemData and reports its button presses to a listener. SetupNode
 * stores the data and the listener, which OnButton later passes and calls, so a row must be set up
 * before its buttons can be used. Rows can be filled repeatedly, so each setup also switches off
 * whatever the new club doesn't need.
 */
#include "game/social/FriendListItem.h"

#include "engine/core/Register.h"
#include "game/cards/CommonDisplay.h"
#include "game/core/TextManager.h"

namespace game {

void FriendListItem::SetupNode(const FriendListItemData& itemData, Listener listener) {
    selectContent = itemData;
    OnClickButtonEvent = std::move(listener);

    // Hide the emblem if this club has none, because the row may have displayed another club before.
    const int emblem = itemData.EmblemImageIndex();
    TeamEmblem->Object()->SetActive(emblem > 0);
    TeamEmblem->SetUp(emblem, CameraSetter::DepthType::Non);

    const bool hasCaptain = itemData.CaptainFootballerID != 0;
    Footballer->Object()->SetActive(hasCaptain);
    // The card of a club without a captain is not set up but stays hidden, so it may still hold
    // the previous captain.
    if (hasCaptain)
        Footballer->SetupWithMasterData(FootballerIcon::ViewType::Recruit, itemData.CaptainFootballerID,
                                        FootballerSortType::Non);

    Division->SetUp(itemData.DivisionID);
    DivisionText->SetText(CommonDisplay::DivisionText(itemData.DivisionID));
    ClubNameText->SetText(itemData.ClubName);
    ClubLvText->SetText(TextOf("COMMON_PARAMETER_LV", itemData.ClubLv));
    CommonDisplay::DisplayLastLoginTime(itemData.LastLoginDate, LastLoginText);

    using enum FriendListItemData::ButtonSetType;
    // Each button is switched on or off explicitly, which clears the state of an earlier setup.
    // RequestList, for example, shows the accept and deny buttons and hides the other three, while
    // Non hides all five.
    const auto set = itemData.buttonSetType;
    FriendlyMatchButton->SetActive(set == FriendList);
    AcceptButton->SetActive(set == RequestList);
    DenyButton->SetActive(set == RequestList);
    CancelButton->SetActive(set == SentList);
    RequestButton->SetActive(set == SearchView);
}

void FriendListItem::OnButton(int buttonType) {
    OnClickButtonEvent(selectContent, static_cast<ButtonType>(buttonType));
}

REGISTER_COMPONENT(FriendListItem)

}  // namespace game
