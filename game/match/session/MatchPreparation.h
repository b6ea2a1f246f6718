#pragma once
#include "game/delivery/ChallengeResultDeliveryData.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/match/session/MatchMessageController.h"
#include "game/social/FriendListItemData.h"

namespace game {

// Prepares any type of match: loads its course and both clubs from the server.
class MatchPreparation {
public:
    using Club = ChampionshipMatchDeliveryData::Side;

    // Set by Prepare
    MatchMessageController::Match MatchData;
    Club MyClub, VsClub;
    bool IsMyTeamHome = true;
    std::optional<ResultType> Result;                  // already known for championship matches
    std::optional<FriendListItemData> PossibleFriend;  // the opponent, if they can receive a friend request
    std::shared_ptr<ChallengeResultDeliveryData> ChallengeDeliveryData;  // set only for challenge matches

    // Returns false if a request failed. The error handling then leaves the match screen.
    engine::Task<bool> Prepare(std::shared_ptr<MatchDeliveryData> delivery);

private:
    engine::Task<bool> PrepareChallenge(int teamSetID);
    engine::Task<bool> PrepareChampionship(std::shared_ptr<MatchDeliveryData> delivery);
    engine::Task<bool> PrepareOwnTeam(int teamSetID);
    engine::Task<bool> PrepareFriendly(int userID);
    engine::Task<bool> PrepareRandom(TeamType type);
    engine::Task<bool> PrepareMatch(int matchID, int teamSetID);
    engine::Task<bool> LoadOpponent(int userID);
    void PrepareTutorial();
    static Club OwnClub();

    MatchMessageController::Profile opponent;
    int opponentUserID = 0;
};

}  // namespace game
