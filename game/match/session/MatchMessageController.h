#pragma once
#include "engine/core/Routine.h"
#include "game/net/MatchCommonData.h"
#include "game/net/MatchMessages.h"
#include "game/net/ProfileMessages.h"

namespace game {

// The requests of a match. Each answers with what came, or with nothing: a request that fails has shown its
// own error.
struct MatchMessageController {
    using Match = std::shared_ptr<MatchApiReceiveData::MatchCommonData>;
    using Profile = std::shared_ptr<MessageUserGetUserProfile::MessageReceiveData>;
    using Statistics = std::shared_ptr<MessageGetGameResult::MessageReceiveData>;

    // The player's side is the home side. The server plays the match at once.
    static engine::Answer<Match> StartMatchApi(int matchType, int matchID, int teamSetID, int opponentUserID);
    // A match that the championship has played; type: a MatchDeliveryData::ChampionshipMatchType.
    static engine::Answer<Match> StartMatchChanpionApi(int matchID, int type);
    static engine::Answer<Profile> GetUserProfile(int userID);
    // Of a match that was played, by the number under which it was started.
    static engine::Answer<Statistics> GetGameResultApi(int statusID);
};

}  // namespace game
