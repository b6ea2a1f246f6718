#pragma once
#include "game/cards/ChampionshipBadgeImageHelper.h"
#include "game/cards/EmblemView.h"
#include "game/cards/FootballerIcon.h"
#include "game/social/FriendListItemData.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// Displays a club and asks the player to confirm an action, such as sending the club a friend request.
class FriendConfirmDialog : public ButtonDialog {
public:
    enum class PurposeType { Exchange, Request, Accept, Denial, Cancel, Release, FriendlyMatch };

    static engine::Task<bool> Confirm(PurposeType purpose, FriendListItemData itemData);

protected:
    engine::Routine OnRegisted() override;  // waits until the captain's card is loaded

private:
    void SetPurpose(PurposeType purpose);
    void SetItem(const FriendListItemData& itemData);  // shows the club and its captain

    engine::Ptr<engine::Text> Title, Description, ClubName, ClubLevel, CSDivision;
    engine::Ptr<engine::Text> Rice;  // an additional note
    engine::Ptr<FootballerIcon> Footballer;
    engine::Ptr<EmblemView> Emblem;
    engine::Ptr<ChampionshipBadgeImageHelper> Division;

    BOOST_DESCRIBE_CLASS(FriendConfirmDialog, (ButtonDialog), (), (),
                         (Title, Description, Rice, ClubName, ClubLevel, CSDivision, Footballer, Emblem,
                          Division))
};

}  // namespace game
