#include "game/home/EventsSceneController.h"

#include "engine/core/Register.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

// Whom the server has chosen: the same club plays when the match begins.
engine::Answer<bool> EventsSceneController::FindOpponent(std::string& name) {
    auto teams = TeamManager::Instance();
    if (!co_await teams->GetTeamAPI(TeamManager::Side::VsTeam, {.type = TeamType::Event, .isRandom = true}))
        co_return false;
    if (!teams->VsTeamData->user_team) co_return true;
    co_await UserDataManager::Instance()->GetUserData(teams->VsTeamData->user_team->user_id);
    auto club = UserDataManager::Instance()->SearchUserData;
    if (club) name = club->name;
    co_return club != nullptr;
}

// It leaves no trace on the way back, or the player would be led on from here again.
engine::Routine EventsSceneController::OnStart() {
    constexpr int nextMatch = 999;
    co_await SampleSceneController::OnStart();
    co_await engine::Until([] { return !GameSceneManager::Instance()->IsChangingScene(); });
    auto delivery = std::make_shared<SquadDeliveryData>();
    delivery->TeamType = MatchKind;
    delivery->PlayerType = PlayerType::Self;
    delivery->MatchID = nextMatch;
    // A failed request leads to the title by itself.
    if (MatchKind == TeamType::Event && !co_await FindOpponent(delivery->ClubName)) co_return;
    GameSceneManager::Instance()->PopHistories();
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, delivery, false, true, false);
}

REGISTER_COMPONENT(EventsSceneController)
REGISTER_COMPONENT(MailSceneController)
REGISTER_COMPONENT(HelpSceneController)
REGISTER_COMPONENT(ExchangeSceneController)

}  // namespace game
