#include "game/devtools/SinglePracticeSceneController.h"

#include "engine/core/Register.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

void SinglePracticeSceneController::OnButton(int destination) {
    if (destination == 1)
        GameSceneManager::Instance()->ChangeScene(GameSceneName::Match, nullptr, false, true, false);
}

REGISTER_COMPONENT(SinglePracticeSceneController)

}  // namespace game
