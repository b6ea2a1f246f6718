#include "game/home/EventsSceneController.h"

#include "engine/core/Register.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

// Removes this screen from the history before opening the squad screen. Otherwise, the back button would
// return here, and the squad screen would open again.
engine::Routine EventsSceneController::OnStart() {
    co_await SampleSceneController::OnStart();
    co_await engine::Until([] { return !GameSceneManager::Instance()->IsChangingScene(); });

    constexpr int anyMatch = 999;  // with an ID, the squad screen lets the player start the match
    auto squad = std::make_shared<SquadDeliveryData>();
    squad->TeamType = MatchKind;
    squad->PlayerType = PlayerType::Self;
    squad->MatchID = anyMatch;

    GameSceneManager::Instance()->PopHistories();
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, squad);
}

void EventsSceneController::OnButton(int destination) {
    constexpr int startButton = 1;
    if (destination == startButton) GameSceneManager::Instance()->ChangeScene(GameSceneName::Match);
}

REGISTER_COMPONENT(EventsSceneController)
REGISTER_COMPONENT(MailSceneController)
REGISTER_COMPONENT(HelpSceneController)
REGISTER_COMPONENT(ExchangeSceneController)

}  // namespace game
