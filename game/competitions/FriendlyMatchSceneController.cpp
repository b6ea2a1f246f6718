/*
 * Enables the match button if a challenge match is selected and opens the match scene when it is
 * pressed.
 */
#include "game/competitions/FriendlyMatchSceneController.h"

#include "engine/core/Register.h"
#include "game/net/club/TeamManager.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

engine::Routine FriendlyMatchSceneController::OnStart() {
    CommonHeaderController::Instance()->SetupHeaderVisibleAndBackground();
    // Read only once, when the screen starts; a match selected later doesn't enable the button.
    MatchButton->SetInteractable(TeamManager::Instance()->ChallengeData.MatchId > 0);
    co_await SceneBase::OnStart();
}

void FriendlyMatchSceneController::OnButton(int destination) {
    constexpr int match = 1;
    if (destination == match) GameSceneManager::Instance()->ChangeScene(GameSceneName::Match);
}

REGISTER_COMPONENT(FriendlyMatchSceneController)

}  // namespace game
