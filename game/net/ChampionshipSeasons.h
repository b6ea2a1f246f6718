#pragma once
#include <vector>

#include "game/net/ChampionshipRecords.h"

// What the numbers of a season mean, and what follows from them for a club. Free of screens.
namespace game {

enum class Division { Beginner, C, B, A, S };  // a higher one is a better one

// Beginners have a league without tables, and no tournament.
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

enum class SequenceState { Start, Progress, End };  // how far a phase has gone

int MaxtDivision();  // the number of the top division

SequencePhase PhaseOf(const ChampionshipSeason& season);

// The season that runs: the one with the highest id. None without seasons.
std::shared_ptr<ChampionshipSeason> CurrentSeason(const List<ChampionshipSeason>& seasons);

// The season that fixtures and standings show: while a new one is only being prepared, the one before it.
std::shared_ptr<ChampionshipSeason> SeasonToShow(const List<ChampionshipSeason>& seasons);

// A club takes part when it has an entry in that season; one in an earlier season doesn't count.
std::shared_ptr<ChampionshipUser> EntryIn(const ChampionshipSeason& season,
                                          const List<ChampionshipUser>& entries);

// The club's entry in the latest season that it played before this one.
std::shared_ptr<ChampionshipUser> EntryBefore(const ChampionshipUser& entry,
                                              const List<ChampionshipUser>& entries);

// The entry with that number, or null.
std::shared_ptr<ChampionshipUser> MemberOf(const List<ChampionshipUser>& members, int entryId);

// Clubs can't enter while a season is being prepared or closed.
bool IsOpenForEntries(const ChampionshipSeason& season);

// From the drawing of the tournament on; beginners play none.
bool PlaysTournament(const ChampionshipSeason& season, const ChampionshipUser& entry);

// Its panel and its bracket are there from the first round on.
bool ShowsTournament(const ChampionshipSeason& season, const ChampionshipUser& entry);

// Which kind of match a club plays next. None between the phases, and once its place is decided.
enum class NextMatchKind { None, GroupLeague, Tournament };
NextMatchKind NextMatchOf(const ChampionshipSeason& season, const ChampionshipUser& entry);

// Where a club's last match is looked for: the first of these that holds a played one has it.
enum class LastMatchSource { GroupLeague, Tournament, SeasonBefore };
std::vector<LastMatchSource> LastMatchSourcesOf(const ChampionshipSeason& season,
                                                const ChampionshipUser& entry);

// The first match of the group league that isn't played yet.
std::shared_ptr<ChampionshipMatch> NextGroupMatch(const List<ChampionshipMatch>& matches);

// The club's latest match of the tournament, unless it is played or one side is still open. The list holds
// only the club's own matches.
std::shared_ptr<ChampionshipTournament> NextTournamentMatch(const List<ChampionshipTournament>& matches);

// The last match before the first one that isn't played yet; null when that is the first of all.
std::shared_ptr<ChampionshipMatch> LastGroupMatch(const List<ChampionshipMatch>& matches);
std::shared_ptr<ChampionshipTournament> LastTournamentMatch(const List<ChampionshipTournament>& matches);

}  // namespace game
