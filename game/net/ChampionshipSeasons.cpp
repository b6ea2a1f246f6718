/*
 * Derives the state of a season and a club's next and last matches from the server's records.
 * PhaseOf translates the season's sequence ID into a phase, and the rules for entries, tournament
 * and match sources compare that phase, partly with the progress inside it. The lookups work on
 * filtered or sorted copies of the lists, so the caller's lists keep their order and the results
 * are shared pointers to the same records. The functions keep no state between calls.
 */
#include "game/net/ChampionshipSeasons.h"

#include <algorithm>

#include "game/masterdata/competition/ChampionshipSequenceDatabase.h"
#include "game/masterdata/config/ConfigDatabase.h"

namespace game {
namespace {

// Returns a sorted copy of the list, because the server doesn't guarantee an order. The copy omits null
// entries.
template <class T>
List<T> SortedBy(List<T> list, int T::*key) {
    // Nulls must go first, because the sort dereferences each entry. The list is a copy, but its
    // pointers still refer to the caller's records.
    std::erase(list, nullptr);
    // The sort is stable, so entries with the same key keep their relative order and LastBy
    // returns the later one of them.
    std::ranges::stable_sort(list, {}, [key](const auto& entry) { return (*entry).*key; });
    return list;
}

// Returns the entry with the highest value of the field `key`, or null if the list is empty.
template <class T>
std::shared_ptr<T> LastBy(const List<T>& list, int T::*key) {
    const auto sorted = SortedBy(list, key);
    return sorted.empty() ? nullptr : sorted.back();
}

// Returns an iterator to the first match that hasn't been played yet.
template <class T>
auto FirstUnplayed(const List<T>& matches) {
    // Dereferences each entry, so the list must not contain nulls. The iterator points into the
    // argument, which must outlive it.
    return std::ranges::find(matches, 0, [](const auto& match) { return match->match_result; });
}

// Takes the match just before the first unplayed one, which relies on matches being played in key
// order. With the results 1, 3, 0, 0 the first unplayed match is the third, so the second is
// returned. An empty list or an unplayed first match gives null.
template <class T>
std::shared_ptr<T> LastPlayed(const List<T>& matches, int T::*key) {
    const auto sorted = SortedBy(matches, key);
    const auto unplayed = FirstUnplayed(sorted);
    return unplayed == sorted.begin() ? nullptr : *std::prev(unplayed);
}

// Returns true if the season has reached the end of this phase, or a later phase.
bool IsPhaseComplete(const ChampionshipSeason& season, SequencePhase phase) {
    const SequencePhase currentPhase = PhaseOf(season);
    const bool isCurrentPhaseComplete = season.sequence_state >= static_cast<int>(SequenceState::End);
    // For GroupLeagueInit, a season in that phase counts as complete only in state End. One
    // already in GroupLeagueMatch counts even in state Start.
    return currentPhase > phase || (currentPhase == phase && isCurrentPhaseComplete);
}

}  // namespace

SequencePhase PhaseOf(const ChampionshipSeason& season) {
    // The sequence ID is a key into the master data and not the phase number itself.
    return static_cast<SequencePhase>(ChampionshipSequenceDatabase::Get(season.sequence_id).Phase);
}

int MaxtDivision() { return ConfigDatabase::GetConfigKeyInt("CS_DIVISION_MAX"); }

std::shared_ptr<ChampionshipSeason> CurrentSeason(const List<ChampionshipSeason>& seasons) {
    return LastBy(seasons, &ChampionshipSeason::id);
}

std::shared_ptr<ChampionshipSeason> SeasonToShow(const List<ChampionshipSeason>& seasons) {
    const auto sorted = SortedBy(seasons, &ChampionshipSeason::id);
    if (sorted.empty()) return nullptr;

    // With the seasons 5, 6 and 7, and 7 in SeasonStart, season 6 is shown. If 7 is the only
    // season, it is shown even while it is being prepared.
    const bool isBeingPrepared = PhaseOf(*sorted.back()) == SequencePhase::SeasonStart;
    return isBeingPrepared && sorted.size() > 1 ? sorted[sorted.size() - 2] : sorted.back();
}

std::shared_ptr<ChampionshipUser> FindSeasonEntry(const ChampionshipSeason& season,
                                                  const List<ChampionshipUser>& entries) {
    List<ChampionshipUser> seasonEntries = entries;
    std::erase_if(seasonEntries,
                  [&](const auto& entry) { return !entry || entry->championship_season_id != season.id; });
    return LastBy(seasonEntries, &ChampionshipUser::id);
}

std::shared_ptr<ChampionshipUser> FindPreviousEntry(const ChampionshipUser& entry,
                                                    const List<ChampionshipUser>& entries) {
    List<ChampionshipUser> earlierEntries = entries;
    // The comparison also removes the entry itself. For entry 12 among 3, 8 and 12, only 3 and 8
    // remain, and 8 is returned.
    std::erase_if(earlierEntries, [&](const auto& other) { return !other || other->id >= entry.id; });
    return LastBy(earlierEntries, &ChampionshipUser::id);
}

std::shared_ptr<ChampionshipUser> FindMember(const List<ChampionshipUser>& members, int entryId) {
    for (const auto& member : members)
        if (member && member->id == entryId) return member;
    return nullptr;
}

bool IsOpenForEntries(const ChampionshipSeason& season) {
    const SequencePhase phase = PhaseOf(season);
    return phase != SequencePhase::SeasonStart && phase != SequencePhase::SeasonResult;
}

bool PlaysTournament(const ChampionshipSeason& season, const ChampionshipUser& entry) {
    // The draw takes place in TournamentInit, so that phase must have ended and not merely begun.
    return IsPhaseComplete(season, SequencePhase::TournamentInit) && !IsBeginner(entry);
}

bool CanViewTournament(const ChampionshipSeason& season, const ChampionshipUser& entry) {
    // Only the phase counts here, so the tournament stays viewable through SeasonResult.
    return PhaseOf(season) >= SequencePhase::TournamentMatch && !IsBeginner(entry);
}

NextMatchKind NextMatchKindOf(const ChampionshipSeason& season, const ChampionshipUser& entry) {
    const bool isGroupLeagueScheduled = IsPhaseComplete(season, SequencePhase::GroupLeagueInit);
    // This covers the time from the end of GroupLeagueInit to the end of GroupLeagueMatch. In
    // GroupLeagueResult neither condition holds, so the kind is None until the draw is complete.
    if (isGroupLeagueScheduled && PhaseOf(season) <= SequencePhase::GroupLeagueMatch)
        return NextMatchKind::GroupLeague;
    return PlaysTournament(season, entry) ? NextMatchKind::Tournament : NextMatchKind::None;
}

std::vector<LastMatchSource> LastMatchSourcesOf(const ChampionshipSeason& season,
                                                const ChampionshipUser& entry) {
    using enum LastMatchSource;
    // The previous season isn't needed here, because the club already has a group league to fall
    // back on.
    if (PlaysTournament(season, entry)) return {Tournament, GroupLeague};

    std::vector<LastMatchSource> sources;
    // Before the group league is scheduled, a beginner gets an empty list and other clubs get only
    // PreviousSeason. Afterwards, the current group league is searched first.
    if (IsPhaseComplete(season, SequencePhase::GroupLeagueInit)) sources.push_back(GroupLeague);
    if (!IsBeginner(entry)) sources.push_back(PreviousSeason);
    return sources;
}

std::shared_ptr<ChampionshipMatch> NextGroupMatch(const List<ChampionshipMatch>& matches) {
    const auto sorted = SortedBy(matches, &ChampionshipMatch::match_no);
    const auto next = FirstUnplayed(sorted);
    return next == sorted.end() ? nullptr : *next;
}

std::shared_ptr<ChampionshipTournament> NextTournamentMatch(const List<ChampionshipTournament>& matches) {
    // Only the match of the highest round can still be open. An entry ID of 0 stands for a club
    // that isn't known yet: if round 2 is unplayed with home 12 and away 0, the result stays null
    // until the opponent is filled in.
    const auto last = LastBy(matches, &ChampionshipTournament::round);
    const bool isNext = last && last->match_result == 0 && last->championship_user_id_home != 0 &&
                        last->championship_user_id_away != 0;
    return isNext ? last : nullptr;
}

std::shared_ptr<ChampionshipMatch> LastGroupMatch(const List<ChampionshipMatch>& matches) {
    // Pass the matches of one club only, because in a whole group the clubs share match numbers
    // and the last one played could belong to others.
    return LastPlayed(matches, &ChampionshipMatch::match_no);
}

std::shared_ptr<ChampionshipTournament> LastTournamentMatch(const List<ChampionshipTournament>& matches) {
    // Sorted by round, since match_no doesn't give the order in which a club plays its tournament
    // matches.
    return LastPlayed(matches, &ChampionshipTournament::round);
}

}  // namespace game
