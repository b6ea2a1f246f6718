#pragma once
#include "game/delivery/ChallengeResultDeliveryData.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/match/session/MatchMessageController.h"
#include "game/social/FriendListItemData.h"

namespace game {

// Prepares a match of any type. Loads both clubs and the events of the match from the server, except for the
// tutorial match.
class MatchPreparation {
public:
    using Club = ChampionshipMatchDeliveryData::Side;

    // The following members are valid after Prepare() has returned true.
    MatchMessageController::Match MatchData;
    Club MyClub, VsClub;
    bool IsMyTeamHome = true;
    std::optional<ResultType> Result;  // set only for championship matches, whose result is already known
    std::optional<FriendListItemData> PossibleFriend;  // the opponent, if they can receive a friend request
    std::shared_ptr<ChallengeResultDeliveryData> ChallengeDeliveryData;  // set only for challenge matches

    // Loads the match. Returns false if a server request failed. In that case, the general error handling
    // closes the match screen.
    engine::Task<bool> Prepare(std::shared_ptr<MatchDeliveryData> requestedMatch);

private:
    static Club PlayersClub();
    void PrepareTutorial();
    engine::Task<bool> PrepareChallenge(int teamSetID);
    void SetUpChallengeClubs(int teamSetID);
    void SetUpChallengeResult(ChallengeResultDeliveryData& result) const;
    engine::Task<bool> PrepareChampionship(std::shared_ptr<MatchDeliveryData> requestedMatch);
    engine::Task<bool> PrepareUserMatch(std::shared_ptr<MatchDeliveryData> requestedMatch);

    // The steps of PrepareUserMatch. They return false if a server request failed.
    engine::Task<bool> LoadMyTeam(int teamSetID);
    engine::Task<bool> LoadFriendlyTeams(int userID);
    engine::Task<bool> LoadRandomOpponent(TeamType type);
    engine::Task<bool> LoadOpponentProfile(int userID);
    engine::Task<bool> StartMatch(int matchID, int teamSetID);

    MatchMessageController::Profile opponentProfile;
    int opponentUserID = 0;
};

}  // namespace game
