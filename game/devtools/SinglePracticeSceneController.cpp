#include "game/devtools/SinglePracticeSceneController.h"

#include "engine/core/Register.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

void SinglePracticeSceneController::OnButton(int destination) {
    constexpr int startButton = 1;
    if (destination == startButton) GameSceneManager::Instance()->ChangeScene(GameSceneName::Match);
}

REGISTER_COMPONENT(SinglePracticeSceneController)

}  // namespace game
