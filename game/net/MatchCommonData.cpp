#include "game/net/MatchCommonData.h"

#include <algorithm>

namespace game::MatchApiReceiveData {

void MatchCommonData::UpdateChangeDatas() {
    if (IsForceChangeDebug) DebugForceChangeSet(false);
    for (const auto& turn : action_scenes)
        AddChanges(turn->is_home, turn->in_footballer_id, turn->out_footballer_id, 0, false);
    for (const auto& foul : accident_scenes)  // is_home of a foul refers to the side that was fouled
        AddChanges(foul->is_home != 1, foul->changed_in_keeper_id, foul->changed_out_footballer_id,
                   foul->foul_footballer_id, foul->is_workout == 1);
}

// Adds an entry to ChangeDatas for each footballer who came on, went off or committed a foul. If he stays on
// the pitch after a foul, IsEntry and IsExit are both false.
void MatchCommonData::AddChanges(int isHome, int entryId, int exitId, int foulerId, bool isSentOff) {
    for (const auto& player : isHome == 1 ? home_players : away_players) {
        if (!player->user_footballer) continue;
        int id = player->user_footballer->id;
        if (id == 0 || (id != entryId && id != exitId && id != foulerId)) continue;
        MatchChangeData change;
        change.ID = static_cast<int>(ChangeDatas.size()) + 1;
        change.FootballerData = player->user_footballer;
        change.IsHome = isHome == 1;
        change.IsEntry = id == entryId;
        change.IsExit = id == exitId || (id == foulerId && isSentOff);
        ChangeDatas.push_back(std::move(change));
    }
}

void MatchCommonData::DebugForceChangeSet(bool isHome) {
    if (accident_scenes.empty()) accident_scenes = {std::make_shared<UserGameAccidentPhase>()};
    const auto& team = isHome ? home_match_team : away_match_team;
    if (!team) return;
    for (const auto& player : isHome ? home_players : away_players) {
        bool isKeeper =
            player->user_footballer && player->user_footballer->id == team->match_footballer_id_gk;
        if (!isKeeper || player->is_participated < 1) continue;
        UserGameAccidentPhase& foul = *accident_scenes[0];
        foul.turn = foul.game_progress = 1;
        foul.changed_out_footballer_id = foul.foul_footballer_id = team->match_footballer_id_gk;
        foul.changed_in_keeper_id = team->match_footballer_id_bench_1;
        foul.is_home = isHome ? 2 : 1;
        foul.foul_highlight_id = 2003;
        foul.freekick_highlight_id = 3002;
        return;
    }
}

void MatchCommonData::DebugForceFoulSet() {
    auto fouler = std::ranges::find_if(
        home_players, [](const auto& player) { return player->user_footballer && player->is_participated; });
    if (accident_scenes.empty() || fouler == home_players.end()) return;
    accident_scenes[0]->foul_footballer_id = (*fouler)->user_footballer->id;
    accident_scenes[0]->is_home = 2;  // the side that was fouled: 1 is the home side, 2 the away side
}

void MatchCommonData::DebugForceResultSet() {
    if (!home_players.empty()) home_players[0]->is_injured = 1;
}

}  // namespace game::MatchApiReceiveData
