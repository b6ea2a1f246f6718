#include "game/devtools/MatchDebugMenuController.h"

#include "engine/core/Register.h"
#include "engine/core/World.h"
#include "game/core/ParseNumber.h"
#include "game/masterdata/match/MatchHighlightDatabase.h"

namespace game {
namespace {

// Returns the ID of the first highlight in the master table, or 0 if the table is empty.
int FirstHighlight() {
    const auto rows = MatchHighlightDatabase::GetAll();
    return rows.empty() ? 0 : rows.front().Id;
}

}  // namespace

void MatchDebugMenuController::OnFirstFrame() {
    SceneController = engine::World::FindFirst<MatchSceneController>();
    InputHighlightID->SetValue(std::to_string(FirstHighlight()));
}

void MatchDebugMenuController::OnFrame() {
    if (SceneController && SceneController->MatchState != MatchSceneController::State::HighlightDebugMode)
        return Object()->SetActive(false);  // this menu is only for the highlight debug mode
    const auto& manager = MatchManager();
    if (const MatchTurnData* turn = manager.CurrentTurn(); turn && manager.CurrentSceneData)
        Playing->SetText(Join("ハイライトID = ", turn->HighlightID, "\n",
                              manager.CurrentSceneData->Object()->name,
                              "\nグリッド = ", manager.ScenePlaybackController->CurrentGridID));
}

void MatchDebugMenuController::OnClickButtonPlay() {
    auto highlight = ParseNumber<int>(InputHighlightID->GetValue()),
         attacker = ParseNumber<int>(InputAttackerSkillID->GetValue()),
         defender = ParseNumber<int>(InputDefenderSkillID->GetValue()),
         special = ParseNumber<int>(InputSpecialSkillID->GetValue());
    if (SceneController && highlight && attacker && defender && special)
        SceneController->DebugPlay(*highlight, PlayType::OncePlay, *attacker, *defender, *special);
}

void MatchDebugMenuController::OnClickButtonAllPlay() {
    if (SceneController) SceneController->DebugPlay(FirstHighlight(), PlayType::NormalAll, 0, 0, 0);
}

REGISTER_COMPONENT(MatchDebugMenuController)

}  // namespace game
