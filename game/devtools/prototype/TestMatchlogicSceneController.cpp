/*
 * Drives the match simulation from the scene's frame loop and redraws its state as text. OnStart
 * refreshes the master tables before it sets up the simulation, and OnFrame does nothing until
 * IsReadyScene is true. The buttons only change the state of the simulation; the following frames
 * advance it and show the result.
 */
#include "game/devtools/prototype/TestMatchlogicSceneController.h"

#include "engine/core/Register.h"
#include "game/devtools/prototype/TestMatchLog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"

namespace game {

engine::Routine TestMatchlogicSceneController::OnStart() {
    constexpr bool backgroundVisible = true, footerVisible = false;
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(backgroundVisible, nullptr,
                                                                          footerVisible);
    constexpr bool isTitleScene = false;
    co_await GameManager::Instance()->StartGetMasterData(isTitleScene);  // updates the master tables
    constexpr bool isUserInfo = false;
    logic.OnStart(isUserInfo, ThisUseAlphaFootbalerMaster);
    co_await SceneBase::OnStart();
}

void TestMatchlogicSceneController::OnFrame() {
    if (!IsReadyScene) return;

    // Runs before the texts are set, so they show the state after this frame's step, or after up
    // to 101 steps in a skipped match.
    logic.Update();
    ScoreText->SetText(std::to_string(logic.MyScore) + " : " + std::to_string(logic.VsScore));
    TurnNumText->SetText(logic.TurnText);
    LogText->SetText(TestMatchLog::FilePath());

    const auto& labels = GridViews->Children();
    std::size_t index = 0;
    for (const TestGridObject& cell : logic.Grid().Cells()) {
        // Cells outside the pitch use up no label, so labels pair with the remaining cells in grid
        // order.
        const bool isOnPitch = cell.Y > 0;
        if (!isOnPitch || index >= labels.size()) continue;
        labels[index]->GetInChildren<engine::Text>()->SetText(TextOfCell(cell));
        ++index;
    }
}

std::string TestMatchlogicSceneController::TextOfCell(const TestGridObject& cell) const {
    std::string text;
    for (const auto* footballer : cell.FootballerList) {
        const char* color = "#ffffff";
        std::string phase;
        // Must be tested before IsSelect, which is also set for the first attacker.
        if (footballer->IsStartFootballer) {
            color = "#ff00ff";
            phase = ",p1st";
        } else if (footballer->IsSelect) {
            color = "#00ffff";
            phase = Join(",p", footballer->SelectPhase);
        }
        const char* role = footballer->IsAttacker ? "at" : "df";
        const char* team = footballer->IsMyTeam ? "my" : "vs";
        // For example, person 7, attacking for the player's team in phase 2, appears as
        // 7(at,my,p2).
        text += Join("<color=", color, ">", footballer->PersonID, "(", role, ",", team, phase, ")</color>\n");
    }
    return text;
}

REGISTER_COMPONENT(TestMatchlogicSceneController)

}  // namespace game
