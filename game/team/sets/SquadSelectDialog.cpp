#include "game/team/sets/SquadSelectDialog.h"

#include "engine/core/Register.h"

namespace game {

engine::Task<std::optional<TeamSelectionNodeInfo>> SquadSelectDialog::Choose(TeamType type) {
    auto dialog = Make<SquadSelectDialog>(Buttons::Close);
    auto chosen = std::make_shared<std::optional<TeamSelectionNodeInfo>>();
    engine::Action<TeamSelectionNodeInfo> choose(dialog, [dialog, chosen](TeamSelectionNodeInfo info) {
        *chosen = info;
        dialog->RequestEnd(ButtonAreaType::OK);
    });
    const auto infos = TeamSelectionNodeInfo::GetNodeInfoList(type, true);
    for (std::size_t i = 0; i < dialog->Rows.size(); ++i) {
        dialog->Rows[i]->Object()->SetActive(i < infos.size());
        if (i < infos.size()) dialog->Rows[i]->SetupSquadItem(infos[i], choose);
    }
    co_await dialog->Show();
    co_return *chosen;
}

REGISTER_COMPONENT(SquadSelectDialog)

}  // namespace game
