/*
 * Declares the championship requests and the data they exchange with the server. Each request
 * derives from Request with itself as the template argument and supplies a URL, a
 * MessageReceiveData for the reply and, if it takes parameters, a MessageSendData. RECORD repeats
 * the fields of each data type, so the two lists must be kept in step. Requests with expected
 * refusals also override OnNetworkFinishedContent, which pairs result codes with flags that the
 * caller can read after sending. Clubs are linked across the replies by their entry ID,
 * ChampionshipUser::id.
 */
#pragma once
#include "game/net/ChampionshipRecords.h"
#include "game/net/MatchRecords.h"
#include "game/net/Message.h"
#include "game/net/club/UserTeam.h"

// Requests for the championship: seasons and entries, group league and tournament, matches and rewards.
namespace game {

// Shared by the requests that need nothing but a season, so a field added here becomes part of all
// of them.
struct SeasonSendData : DataBasis {
    int championship_season_id = 0;
    RECORD(SeasonSendData, championship_season_id)
};

// The starting point for the other requests, because it needs no season ID. CurrentSeason or
// SeasonToShow picks a season from the reply, and FindSeasonEntry then finds the club's entry for
// it.
struct MessageGetSeasonList : Request<MessageGetSeasonList> {
    static constexpr const char* URL = "//{0}/{1}/championship/get_season_list";
    struct MessageReceiveData : DataBasis {
        List<ChampionshipSeason> championship_seasons;
        List<ChampionshipUser> championship_users;  // results of the player's club, one entry per season
        RECORD(MessageReceiveData, championship_seasons, championship_users)
    };
};

struct MessageJoinChampionship : Request<MessageJoinChampionship> {
    static constexpr const char* URL = "//{0}/{1}/championship/join_championship";
    using MessageSendData = SeasonSendData;
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<ChampionshipUser> championship_user;
        RECORD(MessageReceiveData, championship_user)
    };

    bool IsChampionShipNumOver = false;  // true if no more clubs can enter the season

protected:
    // Pairs the code for a full season with the flag, so that the caller can tell this case from
    // other failures.
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        return AcceptExpectedCodes(success, code,
                                   {{MessageResultCode::CHAMPIONSHIP_FIXED_NUMBER, &IsChampionShipNumOver}});
    }
};

struct MessageGetGroupMatchList : Request<MessageGetGroupMatchList> {
    static constexpr const char* URL = "//{0}/{1}/championship/get_group_match_list";
    using MessageSendData = SeasonSendData;
    struct MessageReceiveData : DataBasis {
        // The order isn't guaranteed, so NextGroupMatch and LastGroupMatch sort by match_no
        // themselves. The home and away IDs in a match are entry IDs, which FindMember can look up
        // in match_members.
        List<ChampionshipMatch> championship_matches;
        List<ChampionshipUser> match_members;
        // A match with match_no 3 has its kick-off time under key 3.
        Dictionary<int, Text> schedules;  // kick-off times by match number
        // An order belongs to a match by type and match_no together, because a matchday and a
        // tournament round can have the same number.
        List<ChampionshipTeamOrder> team_orders;
        RECORD(MessageReceiveData, championship_matches, match_members, schedules, team_orders)
    };
};

struct MessageGetGroupMemberList : Request<MessageGetGroupMemberList> {
    static constexpr const char* URL = "//{0}/{1}/championship/get_group_member_list";
    using MessageSendData = SeasonSendData;
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<ChampionshipGroup> championship_group;
        List<ChampionshipUser> group_members;
        RECORD(MessageReceiveData, championship_group, group_members)
    };
};

struct MessageGetGroupRanking : Request<MessageGetGroupRanking> {
    static constexpr const char* URL = "//{0}/{1}/championship/get_group_ranking";
    using MessageSendData = SeasonSendData;
    struct MessageReceiveData : DataBasis {
        // All three lists use the same record type, which holds rate, mom_count and goal_count
        // side by side. Only the list tells which ranking an entry belongs to.
        List<ChampionshipFootballerRecord> rate_ranking, mom_ranking, goal_ranking;
        RECORD(MessageReceiveData, rate_ranking, mom_ranking, goal_ranking)
    };
};

struct MessageGetGroupResult : Request<MessageGetGroupResult> {
    static constexpr const char* URL = "//{0}/{1}/championship/get_group_result";
    using MessageSendData = SeasonSendData;
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<ChampionshipGroup> championship_group;
        // A single record behind a pointer, so check it for null before use. The other awards are
        // lists and can be empty.
        std::shared_ptr<ChampionshipFootballerRecord> mvp;
        List<ChampionshipFootballerRecord> best_scorers, best_eleven;
        RECORD(MessageReceiveData, championship_group, mvp, best_scorers, best_eleven)
    };
};

struct MessageGetTournamentList : Request<MessageGetTournamentList> {
    static constexpr const char* URL = "//{0}/{1}/championship/get_tournament_list";
    using MessageSendData = SeasonSendData;
    struct MessageReceiveData : DataBasis {
        int first_round = 0;  // number of the first round to display
        // NextTournamentMatch expects the matches of one club only, so select them by home or away
        // entry ID before passing them on.
        List<ChampionshipTournament> championship_tournaments;
        List<ChampionshipUser> tournament_members;
        // Keyed by round, unlike the group league's schedules, so all matches of a round share one
        // entry.
        Dictionary<int, Text> schedules;  // kick-off times by round
        List<ChampionshipTeamOrder> team_orders;
        RECORD(MessageReceiveData, first_round, championship_tournaments, tournament_members, schedules,
               team_orders)
    };
};

// Fetches a tournament bracket. It contains the clubs of a division that achieved the same ranking in their
// group leagues.
struct MessageGetTournamentResult : Request<MessageGetTournamentResult> {
    static constexpr const char* URL = "//{0}/{1}/championship/get_tournament_result";
    struct MessageSendData : DataBasis {
        // Division and group ranking together select one bracket. A group_ranking of 1, for
        // example, asks for the bracket of the clubs that finished first in their groups.
        int championship_season_id = 0, division = 0, group_ranking = 0;
        RECORD(MessageSendData, championship_season_id, division, group_ranking)
    };
    struct MessageReceiveData : DataBasis {
        List<ChampionshipTournament> championship_tournaments;
        List<ChampionshipUser> tournament_members;
        RECORD(MessageReceiveData, championship_tournaments, tournament_members)
    };
};

// Fetches the line-ups of an upcoming match.
struct MessageGetTeamInfo : Request<MessageGetTeamInfo> {
    static constexpr const char* URL = "//{0}/{1}/championship/get_team_info";
    enum class CSMatchType { GroupLeague = 1, Tournament = 2 };
    // Makes the enumerators available to Boost.Describe. A new enumerator must be added here too,
    // or code that uses the description won't know it.
    BOOST_DESCRIBE_NESTED_ENUM(CSMatchType, GroupLeague, Tournament)

    struct MessageSendData : DataBasis {
        // The default is 0, which is neither of the enumerators, so the caller must set the type
        // before sending.
        CSMatchType type = {};
        int match_id = 0;
        RECORD(MessageSendData, type, match_id)
    };
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<MatchTeamData> home_match_team, away_match_team;
        // The footballers of a computer-controlled club. Empty for clubs that belong to real users.
        List<MasterChallengeFootballer> home_footballers, away_footballers;
        RECORD(MessageReceiveData, home_match_team, away_match_team, home_footballers, away_footballers)
    };
};

// Fetches a championship match that has been played.
struct MessageChampionshipGetMatchInfo : Request<MessageChampionshipGetMatchInfo> {
    static constexpr const char* URL = "//{0}/{1}/championship/get_match_info";
    struct MessageSendData : DataBasis {
        // A plain int here, so an enumerator needs a cast: GroupLeague is sent as 1 and Tournament
        // as 2.
        int type = 0;  // a MessageGetTeamInfo::CSMatchType value
        int match_id = 0;
        RECORD(MessageSendData, type, match_id)
    };
    struct MessageReceiveData : DataBasis {
        List<MatchApiReceiveData::UserHalfGameResult> half_game_results;
        List<MatchApiReceiveData::UserGameScene> key_scenes;
        List<UserGameAccidentPhase> accident_scenes;
        List<UserGameSpecialPhase> special_scenes;
        // One record instead of a list, so its absence shows as null, whereas the scene lists are
        // simply empty.
        std::shared_ptr<UserGameFinalizePhase> finalize_scene;
        List<UserGameActionTurn> action_scenes;
        std::shared_ptr<MatchTeamData> home_match_team, away_match_team;
        List<MatchApiReceiveData::UserFootballeGameResult> home_players, away_players;
        RECORD(MessageReceiveData, half_game_results, key_scenes, accident_scenes, special_scenes,
               finalize_scene, action_scenes, home_match_team, away_match_team, home_players, away_players)
    };
};

// Selects the player's squad for a championship match.
struct MessageSetTeamOrder : Request<MessageSetTeamOrder> {
    static constexpr const char* URL = "//{0}/{1}/championship/set_team_order";
    // Season, type and match_no together identify the match. With match_no 3, type 1 means the
    // third matchday and type 2 the third round, so set both fields together. The squad is given
    // by user_team_id.
    struct MessageSendData : DataBasis {
        int championship_season_id = 0;
        int type = 0;  // 1: group league, 2: tournament
        // The matchday of the group league, or the round of the tournament.
        int match_no = 0;
        int user_team_id = 0;
        RECORD(MessageSendData, championship_season_id, type, match_no, user_team_id)
    };
    struct MessageReceiveData : DataBasis {
        List<ChampionshipTeamOrder> team_orders;
        List<UserTeam> user_teams;
        RECORD(MessageReceiveData, team_orders, user_teams)
    };

    // Reasons for a refused order, paired with their result codes below. A reply has a single
    // result code, so at most one of them applies to it.
    bool IsInvalidArgument = false, IsOrderTimeUp = false, IsNotJoinSeason = false;

protected:
    bool OnNetworkFinishedContent(bool& success, MessageResultCode& code) override {
        using enum MessageResultCode;
        return AcceptExpectedCodes(success, code,
                                   {{INVALID_ARGUMENT, &IsInvalidArgument},
                                    {CHAMPIONSHIP_ORDER_TIME_UP, &IsOrderTimeUp},
                                    {CHAMPIONSHIP_NOT_JOIN_SEASON, &IsNotJoinSeason}});
    }
};

// No season is sent, so each entry in match_rewards names its own season and division.
struct MessageReceiveMatchReward : Request<MessageReceiveMatchReward> {
    static constexpr const char* URL = "//{0}/{1}/championship/receive_match_reward";
    struct MessageReceiveData : DataBasis {
        std::shared_ptr<UserPoint> user_point;
        List<ChampionshipMatchReward> match_rewards;
        RECORD(MessageReceiveData, user_point, match_rewards)
    };
};

// The reply can cover several seasons. Within each one, the group league and the tournament have
// separate rewards and separate received flags, so check them independently.
struct MessageReceiveResultReward : Request<MessageReceiveResultReward> {
    static constexpr const char* URL = "//{0}/{1}/championship/receive_result_reward";
    struct MessageReceiveData : DataBasis {
        List<ResultReward> result_rewards;
        RECORD(MessageReceiveData, result_rewards)
    };
};

}  // namespace game
