#pragma once
#include "game/delivery/ChallengeResultDeliveryData.h"
#include "game/delivery/MatchDeliveryData.h"
#include "game/match/session/MatchMessageController.h"
#include "game/social/FriendListItemData.h"

namespace game {

// Gets a match of any kind: asks the server for it, and for both clubs.
class MatchPreparation {
public:
    using Club = ChampionshipMatchDeliveryData::Side;

    // What the match is shown with.
    MatchMessageController::Match MatchData;
    Club MyClub, VsClub;
    bool IsMyTeamHome = true;
    std::optional<ResultType> Result;            // of a match whose result was told before
    std::optional<FriendListItemData> Stranger;  // the opponent, if he can be asked to become a friend
    std::shared_ptr<ChallengeResultDeliveryData> ChallengeDeliveryData;  // of a challenge match

    // False after a request that failed: its own error leads away from here.
    engine::Answer<bool> Prepare(std::shared_ptr<MatchDeliveryData> delivery);

private:
    engine::Answer<bool> PrepareChallenge(int teamSetID);
    engine::Answer<bool> PrepareChampionship(std::shared_ptr<MatchDeliveryData> delivery);
    engine::Answer<bool> PrepareOwnTeam(int teamSetID);
    engine::Answer<bool> PrepareFriendly(int userID);
    engine::Answer<bool> PrepareRandom(TeamType type);
    engine::Answer<bool> PrepareMatch(int matchID, int teamSetID);
    engine::Answer<bool> LoadOpponent(int userID);
    void PrepareTutorial();
    static Club OwnClub();

    MatchMessageController::Profile opponent;
    int opponentUserID = 0;
};

}  // namespace game
