/*
 * Lets the player pick an owned squad in a dialog: pressing a row stores its squad and closes the
 * dialog, after which Choose returns the stored value.
 */
#include "game/team/sets/SquadSelectDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Task<std::optional<TeamSelectionNodeInfo>> SquadSelectDialog::Choose(TeamType type) {
    auto dialog = Make<SquadSelectDialog>(Buttons::OK);
    engine::Action<TeamSelectionNodeInfo> select(dialog, [dialog](TeamSelectionNodeInfo squad) {
        dialog->selectedSquad = squad;
        dialog->RequestEnd(ButtonAreaType::OK);
    });

    constexpr bool onlyOwned = true;
    const auto squads = TeamSelectionNodeInfo::GetNodeInfoList(type, onlyOwned);
    // The number of rows is fixed. With three squads and five rows, the last two rows are hidden;
    // squads beyond the last row aren't shown.
    for (std::size_t i = 0; i < dialog->Rows.size(); ++i) {
        const bool isUsed = i < squads.size();
        dialog->Rows[i]->Object()->SetActive(isUsed);
        if (isUsed) dialog->Rows[i]->SetupSquadItem(squads[i], select);
    }
    co_await dialog->Show();
    co_return dialog->selectedSquad;
}

REGISTER_COMPONENT(SquadSelectDialog)

}  // namespace game
