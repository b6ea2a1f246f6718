/*
 * Starts highlights through the scene controller and shows what is playing. OnFirstFrame looks up
 * the controller and fills in a first ID, which the buttons and OnFrame then rely on. OnFrame
 * switches the whole menu off as soon as the match is in another state than the highlight debug
 * mode.
 */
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
    // This menu is only for the highlight debug mode.
    if (SceneController && SceneController->MatchState != MatchSceneController::State::HighlightDebugMode) {
        Object()->SetActive(false);
        return;
    }

    const auto& manager = MatchManager();
    const MatchTurnData* turn = manager.CurrentTurn();
    // There may be no turn or scene at the moment, and the text then stays as it was.
    if (!turn || !manager.CurrentSceneData) return;
    Playing->SetText(Join("ハイライトID = ", turn->HighlightID, "\n",
                          manager.CurrentSceneData->Object()->name,
                          "\nグリッド = ", manager.ScenePlaybackController->CurrentGridID));
}

void MatchDebugMenuController::OnClickButtonPlay() {
    const auto highlight = ParseNumber<int>(InputHighlightID->GetValue());
    const auto attackerSkill = ParseNumber<int>(InputAttackerSkillID->GetValue());
    const auto defenderSkill = ParseNumber<int>(InputDefenderSkillID->GetValue());
    const auto specialSkill = ParseNumber<int>(InputSpecialSkillID->GetValue());
    // One field that isn't a number stops the whole request: with highlight 12 and a skill of "x",
    // nothing is played. The values below may be read only after this check.
    const bool areAllNumbers = highlight && attackerSkill && defenderSkill && specialSkill;
    if (SceneController && areAllNumbers)
        SceneController->DebugPlay(*highlight, PlayType::OncePlay, *attackerSkill, *defenderSkill,
                                   *specialSkill);
}

// Ignores the text fields: playback begins at the first highlight in the table, with 0 for each
// skill.
void MatchDebugMenuController::OnClickButtonAllPlay() {
    constexpr int noSkill = 0;
    if (SceneController)
        SceneController->DebugPlay(FirstHighlight(), PlayType::NormalAll, noSkill, noSkill, noSkill);
}

REGISTER_COMPONENT(MatchDebugMenuController)

}  // namespace game
