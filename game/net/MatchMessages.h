/*
 * Declares the requests as types that pair a URL with the records to send and to receive. A start
 * reply hands out a status ID and a transaction ID, and the matching finish request sends both
 * back. The two finish replies contain the fields that MatchCommonData::From copies, so either can
 * be passed to it. Field names serve as JSON keys, so renaming a field changes the message format.
 */
#pragma once
#include "game/net/MatchRecords.h"
#include "game/net/Message.h"
#include "game/net/club/UserFootballer.h"
#include "game/net/club/UserTeam.h"

// Requests for matches and for challenge mode. The server simulates the matches. The client sends a start
// request, immediately followed by a finish request, which returns the whole match.
namespace game {

// The type passes itself to Request, which gives the base class compile-time access to the URL and
// the nested records.
struct MessageStartMatch : Request<MessageStartMatch> {
    // {0} and {1} are placeholders in front of the path. The other URLs in this header begin the
    // same way.
    static constexpr const char* URL = "//{0}/{1}/match/start_match";
    // The caller chooses the opponent and the side here, whereas MessageStartChallengeMatch sends
    // only a challenge match and a team set.
    struct MessageSendData : DataBasis {
        int match_type = 0, match_id = 0, team_set_id = 0;
        int is_home = 0;
        int opponent_user_id = 0;
        RECORD(MessageSendData, match_type, match_id, team_set_id, is_home, opponent_user_id)
    };
    struct MessageReceiveData : DataBasis {
        int user_match_status_id = 0;  // identifies the match in MessageFinishMatch
        // Must be kept until the finish request. IsSecret lists this key, so ToLogText and
        // DumpJson show its value as "***".
        Text transaction_id;
        RECORD(MessageReceiveData, user_match_status_id, transaction_id)
    };
};

struct MessageFinishMatch : Request<MessageFinishMatch> {
    static constexpr const char* URL = "//{0}/{1}/match/finish_match";
    // Both values come from the reply to MessageStartMatch, where the fields have the same names.
    struct MessageSendData : DataBasis {
        int user_match_status_id = 0;
        Text transaction_id;
        RECORD(MessageSendData, user_match_status_id, transaction_id)
    };
    // MatchCommonData::From tests at compile time for match_result and finalize_scene. This reply
    // has only the first, so From leaves finalize_scene null. The other names must stay as they
    // are, or From no longer compiles for this reply.
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<MatchApiReceiveData::UserMatchResult> match_result;
        List<MatchApiReceiveData::UserHalfGameResult> half_game_results;
        List<MatchApiReceiveData::UserGameScene> key_scenes;
        List<UserGameAccidentPhase> accident_scenes;
        List<UserGameSpecialPhase> special_scenes;
        List<UserGameActionTurn> action_scenes;
        // These are pointers, so code that uses a line-up must allow for null, as
        // DebugForceChangeSet does.
        std::shared_ptr<MatchTeamData> home_match_team, away_match_team;
        List<MatchApiReceiveData::UserFootballeGameResult> home_players, away_players;
        RECORD(MessageReceiveData, match_result, half_game_results, key_scenes, accident_scenes,
               special_scenes, action_scenes, home_match_team, away_match_team, home_players, away_players)
    };
};

// Fetches the statistics of a match.
struct MessageGetGameResult : Request<MessageGetGameResult> {
    static constexpr const char* URL = "//{0}/{1}/match/get_game_result";
    // Unlike a finish request, this one carries no transaction ID.
    struct MessageSendData : DataBasis {
        int user_match_status_id = 0;
        RECORD(MessageSendData, user_match_status_id)
    };
    // A footballer's match statistics. Unlike the record of the same name in MatchRecords.h, it
    // contains all data of the footballer.
    struct UserFootballeGameResult : DataBasis {
        std::shared_ptr<UserFootballer> user_footballer;
        // is_injured and is_participated, which the record in MatchRecords.h has, aren't available
        // here.
        int shoot_count = 0, foul_count = 0, yellow_card_count = 0, is_red_card = 0;
        float rating = 0;
        int scene_count = 0, is_mom = 0, changed_from_user_footballer_id = 0;
        RECORD(UserFootballeGameResult, user_footballer, shoot_count, foul_count, yellow_card_count,
               is_red_card, rating, scene_count, is_mom, changed_from_user_footballer_id)
    };
    // Has no scenes or line-ups, so it can't be passed to MatchCommonData::From. The teams are
    // full UserTeam records instead of MatchTeamData.
    struct MessageReceiveData : DataBasis {
        List<MatchApiReceiveData::UserHalfGameResult> half_game_results;
        std::shared_ptr<UserTeam> home_team, away_team;
        List<UserFootballeGameResult> home_players, away_players;
        RECORD(MessageReceiveData, half_game_results, home_team, away_team, home_players, away_players)
    };
};

// Fetches all possible rewards in challenge mode.
struct MessageReward : Request<MessageReward> {
    static constexpr const char* URL = "//{0}/{1}/match/get_reward";
    // There is no MessageSendData in this request, as it has no parameters of its own.
    struct MessageReceiveData : DataBasis {
        List<RewardMasterData> rewards;
        RECORD(MessageReceiveData, rewards)
    };
};

struct MessageGetUserChallengeMode : Request<MessageGetUserChallengeMode> {
    static constexpr const char* URL = "//{0}/{1}/match/get_user_challenge_mode";
    // Combines the user's own stages and matches with the master data of the challenge teams and
    // footballers, so one request covers them all.
    struct MessageReceiveData : DataBasis {
        List<UserChallengeStage> user_challenge_stages;
        List<UserChallengeMatch> user_challenge_matches;
        List<MasterChallengeTeam> master_challenge_teams;
        List<MasterChallengeFootballer> master_challenge_footballers;
        Dictionary<int, int> ovr_map;  // opponents' overall ratings, by challenge match ID
        // Kept apart from ovr_map, whose keys are challenge match IDs.
        int user_ovr = 0;
        RECORD(MessageReceiveData, user_challenge_stages, user_challenge_matches, master_challenge_teams,
               master_challenge_footballers, ovr_map, user_ovr)
    };
};

struct MessageStartChallengeMatch : Request<MessageStartChallengeMatch> {
    static constexpr const char* URL = "//{0}/{1}/match/start_challenge_match";
    struct MessageSendData : DataBasis {
        int challenge_match_id = 0, team_set_id = 0;
        RECORD(MessageSendData, challenge_match_id, team_set_id)
    };
    struct MessageReceiveData : DataBasis {
        // The finish reply has a field for this record too, so code that keeps the user's points
        // has two replies to handle.
        std::shared_ptr<UserPoint> user_point;
        // Named differently from user_match_status_id in MessageStartMatch, and so a different
        // JSON key. The start and finish requests of the two modes can't be mixed.
        int user_challenge_status_id = 0;  // identifies the match in MessageFinishChallengeMatch
        Text transaction_id;
        RECORD(MessageReceiveData, user_point, user_challenge_status_id, transaction_id)
    };
};

struct MessageFinishChallengeMatch : Request<MessageFinishChallengeMatch> {
    static constexpr const char* URL = "//{0}/{1}/match/finish_challenge_match";
    struct MessageSendData : DataBasis {
        int user_challenge_status_id = 0;
        Text transaction_id;
        RECORD(MessageSendData, user_challenge_status_id, transaction_id)
    };
    // Contains every field of MessageFinishMatch's reply, plus the user's data after the match.
    // From copies only the match part: user, user_point, user_items, the challenge progress,
    // user_footballers and obtained_rewards must be taken from the reply itself.
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<MatchApiReceiveData::UserMatchResult> match_result;
        std::shared_ptr<UserData> user;
        std::shared_ptr<UserPoint> user_point;
        List<UserItem> user_items;
        List<UserChallengeStage> user_challenge_stages;
        List<UserChallengeMatch> user_challenge_matches;
        List<UserFootballer> user_footballers;
        List<MatchApiReceiveData::UserHalfGameResult> half_game_results;
        List<MatchApiReceiveData::UserGameScene> key_scenes;
        List<UserGameAccidentPhase> accident_scenes;
        List<UserGameSpecialPhase> special_scenes;
        List<UserGameActionTurn> action_scenes;
        std::shared_ptr<MatchTeamData> home_match_team, away_match_team;
        List<MatchApiReceiveData::UserFootballeGameResult> home_players, away_players;
        // Rewards obtained, as opposed to the possible ones that MessageReward fetches.
        List<RewardMasterData> obtained_rewards;
        RECORD(MessageReceiveData, match_result, user, user_point, user_items, user_challenge_stages,
               user_challenge_matches, user_footballers, half_game_results, key_scenes, accident_scenes,
               special_scenes, action_scenes, home_match_team, away_match_team, home_players, away_players,
               obtained_rewards)
    };

    // No other request in this header sets this flag. It is assigned in the body because an
    // initializer list can't name a member inherited from a base class.
    MessageFinishChallengeMatch() { IsLenientReceive = true; }
};

}  // namespace game
