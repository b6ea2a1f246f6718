#include "game/devtools/prototype/TestMatchlogicSceneController.h"

#include "engine/core/Register.h"
#include "game/devtools/prototype/TestMatchLog.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameManager.h"

namespace game {

engine::Routine TestMatchlogicSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderInvisibleAndBackground(true, nullptr, false);
    co_await GameManager::Instance()->StartGetMasterData(false);  // updates the master tables
    logic.OnStart(false, ThisUseAlphaFootbalerMaster);
    co_await SceneBase::OnStart();
}

void TestMatchlogicSceneController::OnFrame() {
    if (!IsReadyScene) return;
    logic.Update();
    ScoreText->SetText(std::to_string(logic.MyScore) + " : " + std::to_string(logic.VsScore));
    TurnNumText->SetText(logic.TurnText);
    LogText->SetText(TestMatchLog::FilePath());
    std::size_t view = 0;
    for (const TestGridObject& cell : logic.Grid().Cells())
        if (cell.Y > 0 && view < GridViews->Children().size())
            GridViews->Children()[view++]->GetInChildren<engine::Text>()->SetText(TextOfCell(cell));
}

std::string TestMatchlogicSceneController::TextOfCell(const TestGridObject& cell) const {
    std::string text;
    for (const auto* footballer : cell.FootballerList) {
        const char* color = footballer->IsStartFootballer ? "#ff00ff"
                            : footballer->IsSelect        ? "#00ffff"
                                                          : "#ffffff";
        const std::string phase = footballer->IsStartFootballer ? ",p1st"
                                  : footballer->IsSelect        ? Join(",p", footballer->SelectPhase)
                                                                : "";
        text += Join("<color=", color, ">", footballer->PersonID, "(", footballer->IsAttacker ? "at" : "df",
                     ",", footballer->IsMyTeam ? "my" : "vs", phase, ")</color>\n");
    }
    return text;
}

REGISTER_COMPONENT(TestMatchlogicSceneController)

}  // namespace game
