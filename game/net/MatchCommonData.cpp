/*
 * Derives the list of substitutions and fouls from the scenes of a match, and can alter the match
 * data for debugging. UpdateChangeDatas turns each action turn and accident into a ChangeEvent,
 * and AddChanges looks up the event's IDs among the players of one side. Action turns come before
 * accidents, so ChangeDatas isn't sorted by time.
 */
#include "game/net/MatchCommonData.h"

#include <algorithm>

namespace game::MatchApiReceiveData {
namespace {

// The away side is 2, not 0, so is_home must be compared with these values and not used as a
// boolean.
constexpr int homeSide = 1, awaySide = 2;  // values of is_home

}  // namespace

// Appends without clearing ChangeDatas, so call it once per object, as From does.
void MatchCommonData::UpdateChangeDatas() {
    // Must come before the loops, so that the second one picks up the altered accident.
    if (IsForceChangeDebug) DebugForceChangeSet(false);

    for (const auto& turn : action_scenes)
        AddChanges({.isHome = turn->is_home == homeSide,
                    .entryId = turn->in_footballer_id,
                    .exitId = turn->out_footballer_id});
    // With is_home 1 the home side was fouled, so isHome becomes false and the away players are
    // searched.
    for (const auto& foul : accident_scenes)
        AddChanges({.isHome = foul->is_home != homeSide,  // is_home is the side that was fouled
                    .entryId = foul->changed_in_keeper_id,
                    .exitId = foul->changed_out_footballer_id,
                    .foulerId = foul->foul_footballer_id,
                    .isFoulerSentOff = foul->is_workout == 1});
}

// Adds an entry to ChangeDatas for each footballer who came on, went off or committed a foul. If he stays on
// the pitch after a foul, IsEntry and IsExit are both false.
void MatchCommonData::AddChanges(const ChangeEvent& event) {
    // Each player gets at most one entry per event, even if he is both the fouler and the one
    // replaced.
    for (const auto& player : event.isHome ? home_players : away_players) {
        const int id = player->user_footballer ? player->user_footballer->id : 0;
        const bool isInvolved = id == event.entryId || id == event.exitId || id == event.foulerId;
        // Unused IDs of an event are 0, so a player without an ID would otherwise match them.
        if (id == 0 || !isInvolved) continue;

        MatchChangeData change;
        change.ID = static_cast<int>(ChangeDatas.size()) + 1;
        change.FootballerData = player->user_footballer;
        change.IsHome = event.isHome;
        change.IsEntry = id == event.entryId;
        // A fouler who is sent off counts as leaving even if no substitution names him and exitId
        // is 0.
        change.IsExit = id == event.exitId || (id == event.foulerId && event.isFoulerSentOff);
        ChangeDatas.push_back(std::move(change));
    }
}

void MatchCommonData::DebugForceChangeSet(bool isHome) {
    constexpr int foulHighlightId = 2003, freekickHighlightId = 3002;  // IDs in the table m_match_highlight
    if (accident_scenes.empty()) accident_scenes = {std::make_shared<UserGameAccidentPhase>()};
    const auto& team = isHome ? home_match_team : away_match_team;
    if (!team) return;

    const int keeperId = team->match_footballer_id_gk;
    const auto& players = isHome ? home_players : away_players;
    const bool isKeeperPlaying = std::ranges::any_of(players, [&](const auto& player) {
        return player->user_footballer && player->user_footballer->id == keeperId &&
               player->is_participated >= 1;
    });
    if (!isKeeperPlaying) return;

    UserGameAccidentPhase& foul = *accident_scenes[0];
    foul.game_progress = 1;
    foul.turn = 1;
    foul.foul_footballer_id = keeperId;
    foul.changed_out_footballer_id = keeperId;
    foul.changed_in_keeper_id = team->match_footballer_id_bench_1;
    // UpdateChangeDatas reverses the side again: for the away keeper this stores 1, and the away
    // players are then searched.
    foul.is_home = isHome ? awaySide : homeSide;  // the side that was fouled
    foul.foul_highlight_id = foulHighlightId;
    foul.freekick_highlight_id = freekickHighlightId;
}

// Changes only an existing accident and doesn't rebuild ChangeDatas.
void MatchCommonData::DebugForceFoulSet() {
    auto fouler = std::ranges::find_if(
        home_players, [](const auto& player) { return player->user_footballer && player->is_participated; });
    if (accident_scenes.empty() || fouler == home_players.end()) return;

    accident_scenes[0]->foul_footballer_id = (*fouler)->user_footballer->id;
    accident_scenes[0]->is_home = awaySide;  // the side that was fouled
}

void MatchCommonData::DebugForceResultSet() {
    if (!home_players.empty()) home_players[0]->is_injured = 1;
}

}  // namespace game::MatchApiReceiveData
