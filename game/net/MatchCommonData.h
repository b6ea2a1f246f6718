#pragma once
#include <vector>

#include "game/net/MatchRecords.h"

namespace game::MatchApiReceiveData {

// A footballer who came on, went off or committed a foul during a match.
struct MatchChangeData {
    int ID = 0;  // position in the list MatchCommonData::ChangeDatas, starting at 1
    std::shared_ptr<MatchFootballer> FootballerData = std::make_shared<MatchFootballer>();
    bool IsHome = false;
    bool IsExit = false;
    bool IsEntry = false;
};

// All data of a match that the playback and the result screens need. Create it from a server reply with From.
struct MatchCommonData {
    std::shared_ptr<UserMatchResult> match_result;  // absent for championship matches
    List<UserItem> user_items;
    List<UserHalfGameResult> half_game_results;  // the last element contains the final score
    List<UserGameScene> key_scenes;
    std::shared_ptr<MatchTeamData> home_match_team, away_match_team;
    List<UserFootballeGameResult> home_players, away_players;
    List<UserGameAccidentPhase> accident_scenes;
    List<UserGameSpecialPhase> special_scenes;
    List<UserGameActionTurn> action_scenes;
    // The additional attack that decides a tied tournament match. Absent for all other matches.
    std::shared_ptr<UserGameFinalizePhase> finalize_scene;
    std::vector<MatchChangeData> ChangeDatas;  // substitutions and fouls

    // Copies the match data from a server reply, and lists the substitutions and fouls in ChangeDatas.
    template <class Reply>
    static std::shared_ptr<MatchCommonData> From(const Reply& reply) {
        auto match = std::make_shared<MatchCommonData>();
        // Only replies for some types of matches have these two fields.
        if constexpr (requires { reply.match_result; }) match->match_result = reply.match_result;
        if constexpr (requires { reply.finalize_scene; }) match->finalize_scene = reply.finalize_scene;
        match->half_game_results = reply.half_game_results;
        match->key_scenes = reply.key_scenes;
        match->home_match_team = reply.home_match_team;
        match->away_match_team = reply.away_match_team;
        match->home_players = reply.home_players;
        match->away_players = reply.away_players;
        match->accident_scenes = reply.accident_scenes;
        match->special_scenes = reply.special_scenes;
        match->action_scenes = reply.action_scenes;

        for (auto* players : {&match->home_players, &match->away_players})
            std::erase_if(*players, [](const auto& player) { return !player->user_footballer; });
        match->UpdateChangeDatas();
        return match;
    }

    // Adds all footballers who came on, went off or committed a foul to ChangeDatas.
    void UpdateChangeDatas();

    // Debug option: in every match, the goalkeeper of the away side is substituted after a foul (see
    // DebugForceChangeSet).
    static inline bool IsForceChangeDebug = false;
    // Debug option: the goalkeeper of the given side commits the first foul of the match and is substituted.
    void DebugForceChangeSet(bool isHome);

    // Debug option: the first participant in `home_players` commits the first foul of the match.
    void DebugForceFoulSet();
    // Debug option: marks the first footballer in `home_players` as injured.
    void DebugForceResultSet();

private:
    // A substitution or foul of one side. If nobody comes on, goes off or commits a foul, that ID is 0.
    struct ChangeEvent {
        bool isHome = false;
        int entryId = 0;
        int exitId = 0;
        int foulerId = 0;
        bool isFoulerSentOff = false;
    };
    void AddChanges(const ChangeEvent& event);
};

}  // namespace game::MatchApiReceiveData
