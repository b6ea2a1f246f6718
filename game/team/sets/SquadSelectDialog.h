#pragma once
#include "game/team/sets/SquadSelectionListItem.h"
#include "game/ui/dialog/ButtonDialog.h"

namespace game {

// A dialog for selecting one of the club's squads for a match.
class SquadSelectDialog : public ButtonDialog {
public:
    // Returns std::nullopt if the player closes the dialog without selecting a squad.
    static engine::Task<std::optional<TeamSelectionNodeInfo>> Choose(TeamType type);

private:
    std::vector<engine::Ptr<SquadSelectionListItem>> Rows;
    std::optional<TeamSelectionNodeInfo> selectedSquad;

    BOOST_DESCRIBE_CLASS(SquadSelectDialog, (ButtonDialog), (), (), (Rows))
};

}  // namespace game
