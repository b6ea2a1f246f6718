#include "game/home/EventsSceneController.h"

#include "engine/core/Register.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/net/club/TeamManager.h"
#include "game/net/club/UserDataManager.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

// Whom the server has chosen: the same club plays when the match begins.
engine::Answer<std::string> EventsSceneController::Opponent() {
    auto teams = TeamManager::Instance();
    if (!co_await teams->GetTeamAPI(TeamManager::Side::VsTeam, {.type = TeamType::Event, .isRandom = true}) ||
        !teams->VsTeamData->user_team)
        co_return "";
    co_await UserDataManager::Instance()->GetUserData(teams->VsTeamData->user_team->user_id);
    auto club = UserDataManager::Instance()->SearchUserData;
    co_return club ? std::string(club->name) : "";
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
    if (MatchKind == TeamType::Event) delivery->ClubName = co_await Opponent();
    GameSceneManager::Instance()->PopHistories();
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, delivery, false, true, false);
}

REGISTER_COMPONENT(EventsSceneController)
REGISTER_COMPONENT(MailSceneController)
REGISTER_COMPONENT(HelpSceneController)
REGISTER_COMPONENT(ExchangeSceneController)

}  // namespace game
