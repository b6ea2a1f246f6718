/*
 * Works out from the server's records where a club stands in the championship, and keeps no state
 * of its own. The functions build on one another: the season from CurrentSeason and the entry from
 * EntryIn feed NextMatchOf, whose answer tells whether NextGroupMatch or NextTournamentMatch
 * applies. Null stands for no such season, entry or match, so a result must be checked before it
 * is passed on by reference.
 */
#include "game/competitions/ChampionshipSeasons.h"

#include <algorithm>

#include "game/masterdata/competition/ChampionshipSequenceDatabase.h"

namespace game {
namespace {

// Returns the entry with the highest key, or null if the list is empty or holds only nulls. The
// list needn't be sorted. Of equal keys the later entry wins, because of the >=.
template <class T, class Key>
std::shared_ptr<T> Last(const List<T>& list, Key key) {
    std::shared_ptr<T> best;
    for (const auto& entry : list)
        if (entry && (!best || key(*entry) >= key(*best))) best = entry;
    return best;
}

}  // namespace

SequencePhase PhaseOf(const ChampionshipSeason& season) {
    return static_cast<SequencePhase>(ChampionshipSequenceDatabase::Get(season.sequence_id).Phase);
}

std::shared_ptr<ChampionshipSeason> CurrentSeason(const List<ChampionshipSeason>& seasons) {
    return Last(seasons, [](const auto& season) { return season.id; });
}

std::shared_ptr<ChampionshipUser> EntryIn(const ChampionshipSeason& season,
                                          const List<ChampionshipUser>& entries) {
    List<ChampionshipUser> own;
    for (const auto& entry : entries)
        if (entry && entry->championship_season_id == season.id) own.push_back(entry);
    // Should the club have several entries for the season, the one with the highest id counts.
    return Last(own, [](const auto& entry) { return entry.id; });
}

bool IsOpenForEntries(const ChampionshipSeason& season) {
    SequencePhase phase = PhaseOf(season);
    return phase != SequencePhase::SeasonStart && phase != SequencePhase::SeasonResult;
}

NextMatchKind NextMatchOf(const ChampionshipSeason& season, const ChampionshipUser& entry) {
    // Matters only in the two Init phases, where Start and Progress still give None.
    const bool isDrawn = season.sequence_state >= static_cast<int>(SequenceState::End);
    switch (PhaseOf(season)) {
        case SequencePhase::GroupLeagueInit:
            return isDrawn ? NextMatchKind::GroupLeague : NextMatchKind::None;
        case SequencePhase::GroupLeagueMatch:
            return NextMatchKind::GroupLeague;
        case SequencePhase::TournamentInit:
            if (!isDrawn) return NextMatchKind::None;
            [[fallthrough]];
        case SequencePhase::TournamentMatch:
        case SequencePhase::TournamentResult:
        case SequencePhase::SeasonResult: {
            // Beginners play no tournament, and a place is only given to who is out of it.
            const bool plays = entry.division_rank != static_cast<int>(Division::Beginner);
            return plays && entry.tournament_ranking == 0 ? NextMatchKind::Tournament : NextMatchKind::None;
        }
        // GroupLeagueResult ends up here, as does SeasonStart.
        default:
            return NextMatchKind::None;
    }
}

std::shared_ptr<ChampionshipMatch> NextGroupMatch(const List<ChampionshipMatch>& matches) {
    // A match_result of 0 means not played yet. Null entries are skipped.
    auto next = std::find_if(matches.begin(), matches.end(),
                             [](const auto& match) { return match && match->match_result == 0; });
    return next == matches.end() ? nullptr : *next;
}

std::shared_ptr<ChampionshipTournament> NextTournamentMatch(const List<ChampionshipTournament>& matches) {
    auto last = Last(matches, [](const auto& match) { return match.round; });
    // An id of 0 marks an open side. The result is then null, not the match of an earlier round.
    return last && last->championship_user_id_home != 0 && last->championship_user_id_away != 0 ? last
                                                                                                : nullptr;
}

}  // namespace game
