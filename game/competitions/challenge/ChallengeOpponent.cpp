#include "game/competitions/challenge/ChallengeOpponent.h"

#include <algorithm>

#include "game/competitions/challenge/ChallengeLists.h"
#include "game/core/Debug.h"
#include "game/core/TextManager.h"
#include "game/delivery/SquadDeliveryData.h"
#include "game/masterdata/competition/ChallengeMatchDatabase.h"
#include "game/net/club/TeamManager.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

bool ChallengeOpponent::Choose(const Mode& mode, const Match& match, ClearState stage) {
    const auto row = ChallengeMatchDatabase::Get(match->challenge_match_id);
    const auto team = std::ranges::find_if(mode->master_challenge_teams,
                                           [&](const auto& each) { return each->id == row.ChallengeTeamId; });
    if (team == mode->master_challenge_teams.end()) {
        Debug::LogError("No opponent for challenge match ", row.Id);
        return false;
    }

    const bool isSpecial = row.ChallengeStageId >= SpecialStageBaseId;
    TeamManager::Instance()->ChallengeData = {
        .MatchId = row.Id,
        .MatchNumber = row.MatchNo,
        .StageId = row.ChallengeStageId,
        .EmblemId = row.EmblemId,
        .UniformId = row.UniformId,
        .TotalPower = ChallengeLists::OpponentPower(mode, row.Id),
        .Name = TextOf(row.TeamNameTk),
        .IsHome = row.IsHome,
        .CurrentClearState = stage,
        .Difficulty = isSpecial ? Difficulty::Sp : ToDifficulty(static_cast<ServerDifficulty>(row.Rank)),
        .UserChallengeMatchData = match,
        .MasterChallengeTeamData = *team,
        .NPCChallengeFootballerList =
            (*team)->PickedOutChallengeFootballers(mode->master_challenge_footballers)};
    return true;
}

void ChallengeOpponent::ChooseAndShowSquad(const Mode& mode, const Match& match, ClearState stage) {
    const bool isChosen = Choose(mode, match, stage);
    if (!isChosen) return;

    const auto& chosen = TeamManager::Instance()->ChallengeData;
    auto delivery = std::make_shared<SquadDeliveryData>();
    delivery->TeamType = TeamType::Challenge;
    delivery->PlayerType = PlayerType::Self;
    delivery->MatchID = chosen.MatchId;
    delivery->VsTeamData = std::make_shared<MatchTeam>();
    delivery->VsTeamData->CopyFromChallengeTeam(*chosen.MasterChallengeTeamData,
                                                ChallengeMatchDatabase::Get(chosen.MatchId));
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, delivery);
}

}  // namespace game
