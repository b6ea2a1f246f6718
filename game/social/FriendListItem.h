/*
 * Keeps a copy of one club's data together with a callback, so that a button press can be reported
 * along with the club it concerns. The row itself sends no requests and leaves the action to its
 * listener.
 */
#pragma once
#include "engine/core/Action.h"
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/cards/EmblemView.h"
#include "game/cards/FootballerIcon.h"
#include "game/social/FriendListItemData.h"

namespace game {

// A row on the friends screen: a club with its emblem and captain, and the buttons for the current tab.
class FriendListItem : public engine::Component {
public:
    // OnButton casts a plain number to this type, so the order must match the numbers set on the
    // buttons: 3, for example, means Accept. Inserting a value in the middle would shift the
    // meaning of those after it.
    enum class ButtonType { ListItem, FriendlyMatch, Exchange, Accept, Deny, Cancel, Request };
    using Listener = engine::Action<FriendListItemData, ButtonType>;

    // Replaces both the displayed club and the listener, so a later press concerns the new club.
    void SetupNode(const FriendListItemData& itemData, Listener listener);
    void OnButton(int buttonType);

private:
    engine::Ptr<EmblemView> TeamEmblem;
    engine::Ptr<FootballerIcon> Footballer;
    engine::Ptr<ChampionshipBadgeImageHelper> Division;
    engine::Ptr<engine::Text> ClubNameText, ClubLvText, DivisionText, LastLoginText;
    engine::Ptr<engine::SceneObject> FriendlyMatchButton, AcceptButton, DenyButton, CancelButton,
        RequestButton;

    // A copy, so the row does not depend on the lifetime of the caller's data.
    FriendListItemData selectContent;  // the displayed club
    Listener OnClickButtonEvent;

    BOOST_DESCRIBE_CLASS(FriendListItem, (engine::Component), (OnButton), (),
                         (TeamEmblem, Footballer, Division, ClubNameText, ClubLvText, DivisionText,
                          LastLoginText, FriendlyMatchButton, AcceptButton, DenyButton, CancelButton,
                          RequestButton, OnClickButtonEvent))
};

}  // namespace game
