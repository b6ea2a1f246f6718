/*
 * Combines the server's reply with the master data of a match into one record in TeamManager, then
 * builds the delivery data for the squad screen from that record. Choose fills the record and
 * reports whether an opponent was found. ChooseAndShowSquad depends on that result, since it reads
 * the record back and dereferences its team.
 */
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

// The opponent is looked up before anything is stored, so a failed call leaves the previous
// selection in TeamManager unchanged.
bool ChallengeOpponent::Choose(const Reply& reply, const Match& match, ClearState stageState) {
    const auto matchMaster = ChallengeMatchDatabase::Get(match->challenge_match_id);
    const auto team = std::ranges::find_if(reply->master_challenge_teams, [&](const auto& each) {
        return each->id == matchMaster.ChallengeTeamId;
    });
    if (team == reply->master_challenge_teams.end()) {
        Debug::LogError("No opponent for challenge match ", matchMaster.Id);
        return false;
    }

    // Stage ids from SpecialStageBaseId upwards, that id included, are special. Their difficulty
    // is Sp, whatever the rank of the match.
    const bool isSpecial = matchMaster.ChallengeStageId >= SpecialStageBaseId;
    // Replaces the whole record, so no field of an earlier selection remains.
    TeamManager::Instance()->ChallengeData = {
        .MatchId = matchMaster.Id,
        .MatchNumber = matchMaster.MatchNo,
        .StageId = matchMaster.ChallengeStageId,
        .EmblemId = matchMaster.EmblemId,
        .UniformId = matchMaster.UniformId,
        .TotalPower = ChallengeLists::OpponentPower(reply, matchMaster.Id),
        .Name = TextOf(matchMaster.TeamNameTk),
        .IsHome = matchMaster.IsHome,
        .CurrentClearState = stageState,
        .Difficulty =
            isSpecial ? Difficulty::Sp : ToDifficulty(static_cast<ServerDifficulty>(matchMaster.Rank)),
        .UserChallengeMatchData = match,
        .MasterChallengeTeamData = *team,
        .NPCChallengeFootballerList =
            (*team)->PickedOutChallengeFootballers(reply->master_challenge_footballers)};
    return true;
}

void ChallengeOpponent::ChooseAndShowSquad(const Reply& reply, const Match& match, ClearState stageState) {
    const bool isChosen = Choose(reply, match, stageState);
    // Without an opponent, the record may still describe an earlier selection, so the screen must
    // not change.
    if (!isChosen) return;

    const auto& chosen = TeamManager::Instance()->ChallengeData;
    auto squad = std::make_shared<SquadDeliveryData>();
    squad->TeamType = TeamType::Challenge;
    squad->PlayerType = PlayerType::Self;
    squad->MatchID = chosen.MatchId;
    squad->VsTeamData = std::make_shared<MatchTeam>();
    squad->VsTeamData->CopyFromChallengeTeam(*chosen.MasterChallengeTeamData,
                                             ChallengeMatchDatabase::Get(chosen.MatchId));
    GameSceneManager::Instance()->ChangeScene(GameSceneName::Squad, squad);
}

}  // namespace game
