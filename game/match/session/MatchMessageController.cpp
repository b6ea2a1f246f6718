/*
 * Turns match-related server requests into awaitable calls. Each one builds a message, waits for
 * Send and then reads the answer with ReceiveData, so the data must not be read before Send has
 * finished. The two calls that return a match convert their replies to the same MatchCommonData,
 * which lets a newly simulated match and a replayed one share the playback code.
 */
#include "game/match/session/MatchMessageController.h"

#include "game/net/ChampionshipMessages.h"

namespace game {

using Match = MatchMessageController::Match;

// The match is over as soon as it has started: the reply to the second request contains all its events.
engine::Task<Match> MatchMessageController::StartMatchApi(int matchType, int matchID, int teamSetID,
                                                          int opponentUserID) {
    auto start = MessageStartMatch::New({.match_type = matchType,
                                         .match_id = matchID,
                                         .team_set_id = teamSetID,
                                         .is_home = 1,
                                         .opponent_user_id = opponentUserID});
    co_await start->Send();
    auto startedMatch = start->ReceiveData();
    if (!startedMatch) co_return nullptr;

    // Both IDs come from the first reply and tie this request to the match just started, so the
    // two requests must run one after the other.
    auto finish = MessageFinishMatch::New({.user_match_status_id = startedMatch->user_match_status_id,
                                           .transaction_id = startedMatch->transaction_id});
    co_await finish->Send();
    auto reply = finish->ReceiveData();
    // From takes the dereferenced reply, so a missing one has to become null before the
    // conversion.
    co_return reply ? MatchApiReceiveData::MatchCommonData::From(*reply) : nullptr;
}

// Fetches a championship match that has already been played.
engine::Task<Match> MatchMessageController::StartMatchChanpionApi(int matchID, int type) {
    auto message = MessageChampionshipGetMatchInfo::New({.type = type, .match_id = matchID});
    co_await message->Send();
    auto reply = message->ReceiveData();
    co_return reply ? MatchApiReceiveData::MatchCommonData::From(*reply) : nullptr;
}

engine::Task<MatchMessageController::Profile> MatchMessageController::GetUserProfile(int userID) {
    auto message = MessageUserGetUserProfile::New({.user_id = userID});
    co_await message->Send();
    co_return message->ReceiveData();
}

engine::Task<MatchMessageController::Statistics> MatchMessageController::GetGameResultApi(int statusID) {
    auto message = MessageGetGameResult::New({.user_match_status_id = statusID});
    co_await message->Send();
    co_return message->ReceiveData();
}

}  // namespace game
