#pragma once
#include "engine/core/Routine.h"
#include "game/net/MatchCommonData.h"
#include "game/net/MatchMessages.h"
#include "game/net/ProfileMessages.h"

namespace game {

// Match-related server requests. Each function returns the server's reply, or null if the request failed. In
// that case, the player has already seen an error message.
struct MatchMessageController {
    using Match = std::shared_ptr<MatchApiReceiveData::MatchCommonData>;
    using Profile = std::shared_ptr<MessageUserGetUserProfile::MessageReceiveData>;
    using Statistics = std::shared_ptr<MessageGetGameResult::MessageReceiveData>;

    // Starts a match with the player's club as the home side. The server immediately simulates the entire
    // match and returns all its events.
    static engine::Task<Match> StartMatchApi(int matchType, int matchID, int teamSetID, int opponentUserID);
    // Fetches a past championship match for playback. `type` is a MatchDeliveryData::ChampionshipMatchType.
    static engine::Task<Match> StartMatchChanpionApi(int matchID, int type);
    static engine::Task<Profile> GetUserProfile(int userID);
    // Returns the statistics of a finished match. `statusID` is the user_match_status_id that the server
    // assigned to the match when it started.
    static engine::Task<Statistics> GetGameResultApi(int statusID);
};

}  // namespace game
