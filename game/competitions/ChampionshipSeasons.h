#pragma once
#include "game/net/ChampionshipRecords.h"

// What the numbers of a season mean, and what follows from them for a club. Free of screens.
namespace game {

enum class Division { Beginner, C, B, A, S };  // a higher one is a better one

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

SequencePhase PhaseOf(const ChampionshipSeason& season);

// The season that runs: the one with the highest id. None without seasons.
std::shared_ptr<ChampionshipSeason> CurrentSeason(const List<ChampionshipSeason>& seasons);

// A club takes part when it has an entry in that season; one in an earlier season doesn't count.
std::shared_ptr<ChampionshipUser> EntryIn(const ChampionshipSeason& season,
                                          const List<ChampionshipUser>& entries);

// Clubs can't enter while a season is being prepared or closed.
bool IsOpenForEntries(const ChampionshipSeason& season);

// Which kind of match a club plays next. None between the phases, and once its place is decided.
enum class NextMatchKind { None, GroupLeague, Tournament };
NextMatchKind NextMatchOf(const ChampionshipSeason& season, const ChampionshipUser& entry);

// The first match of the group league that isn't played yet; the list must be in the order of match_no.
std::shared_ptr<ChampionshipMatch> NextGroupMatch(const List<ChampionshipMatch>& matches);

// The club's latest match of the tournament, unless one side is still open. The list holds only the club's
// own matches.
std::shared_ptr<ChampionshipTournament> NextTournamentMatch(const List<ChampionshipTournament>& matches);

}  // namespace game
