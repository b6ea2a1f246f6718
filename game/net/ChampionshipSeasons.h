#pragma once
#include <vector>

#include "game/net/ChampionshipRecords.h"

// The rules of the championship, independent of the UI. Derives from a season's state which phase it is in
// and which matches a club plays.
namespace game {

enum class Division { Beginner, C, B, A, S };  // in ascending order

// Beginners play a league without standings and don't take part in the tournament.
inline bool IsBeginner(const ChampionshipUser& entry) {
    return entry.division_rank == static_cast<int>(Division::Beginner);
}

enum class SequencePhase {
    SeasonStart = 1,
    GroupLeagueInit,
    GroupLeagueMatch,
    GroupLeagueResult,
    TournamentInit,
    TournamentMatch,
    TournamentResult,
    SeasonResult
};

enum class SequenceState { Start, Progress, End };  // progress within a phase

int MaxtDivision();  // number of the top division

SequencePhase PhaseOf(const ChampionshipSeason& season);

// The current season, which has the highest ID; null if there are no seasons.
std::shared_ptr<ChampionshipSeason> CurrentSeason(const List<ChampionshipSeason>& seasons);

// The season whose fixtures and standings are displayed: the current one or, while that is being prepared,
// the previous one.
std::shared_ptr<ChampionshipSeason> SeasonToShow(const List<ChampionshipSeason>& seasons);

// The club's entry in this season; null if it doesn't take part.
std::shared_ptr<ChampionshipUser> FindSeasonEntry(const ChampionshipSeason& season,
                                                  const List<ChampionshipUser>& entries);

// The club's latest entry before the given one; null if there is none.
std::shared_ptr<ChampionshipUser> FindPreviousEntry(const ChampionshipUser& entry,
                                                    const List<ChampionshipUser>& entries);

// The entry with this ID, or null.
std::shared_ptr<ChampionshipUser> FindMember(const List<ChampionshipUser>& members, int entryId);

// Returns false while a season is being prepared or closed.
bool IsOpenForEntries(const ChampionshipSeason& season);

// Returns true once the tournament has been drawn, unless the club is a beginner.
bool PlaysTournament(const ChampionshipSeason& season, const ChampionshipUser& entry);

// Returns true from the first round of the tournament on. Its panel and bracket are displayed then.
bool ShowsTournament(const ChampionshipSeason& season, const ChampionshipUser& entry);

// The kind of match that a club plays next. None between phases and after the club's last match.
enum class NextMatchKind { None, GroupLeague, Tournament };
NextMatchKind NextMatchOf(const ChampionshipSeason& season, const ChampionshipUser& entry);

// Sources to search for a club's last match, in this order. The first one with a played match contains it.
enum class LastMatchSource { GroupLeague, Tournament, SeasonBefore };
std::vector<LastMatchSource> LastMatchSourcesOf(const ChampionshipSeason& season,
                                                const ChampionshipUser& entry);

// The first match of the group league that hasn't been played yet; null if there is none.
std::shared_ptr<ChampionshipMatch> NextGroupMatch(const List<ChampionshipMatch>& matches);

// The club's latest match of the tournament, or null if it has been played or its opponent isn't known yet.
// The list must contain only the club's own matches.
std::shared_ptr<ChampionshipTournament> NextTournamentMatch(const List<ChampionshipTournament>& matches);

// The last match before the first unplayed one; null if no match has been played.
std::shared_ptr<ChampionshipMatch> LastGroupMatch(const List<ChampionshipMatch>& matches);
std::shared_ptr<ChampionshipTournament> LastTournamentMatch(const List<ChampionshipTournament>& matches);

}  // namespace game
