#pragma once
#include <vector>

#include "game/net/ChampionshipRecords.h"

// The rules of the championship, independent of the UI. These functions determine the phase of a season and
// the matches that a club plays.
namespace game {

enum class Division { Beginner, C, B, A, S };  // from lowest to highest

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

enum class SequenceState { Start, Progress, End };  // progress within a SequencePhase

int MaxtDivision();  // the top division of the championship, as a Division value

SequencePhase PhaseOf(const ChampionshipSeason& season);

// Returns the current season, which has the highest ID. Returns null if there are no seasons.
std::shared_ptr<ChampionshipSeason> CurrentSeason(const List<ChampionshipSeason>& seasons);

// Returns the season whose fixtures and standings are displayed. This is the current season or, while the
// current season is being prepared, the previous season.
std::shared_ptr<ChampionshipSeason> SeasonToShow(const List<ChampionshipSeason>& seasons);

// Returns the club's entry in this season, or null if the club doesn't take part.
std::shared_ptr<ChampionshipUser> FindSeasonEntry(const ChampionshipSeason& season,
                                                  const List<ChampionshipUser>& entries);

// Returns the club's last championship entry before `entry`, or null if there is none. `entries` must contain
// only entries of this club.
std::shared_ptr<ChampionshipUser> FindPreviousEntry(const ChampionshipUser& entry,
                                                    const List<ChampionshipUser>& entries);

// Returns the club with this entry ID (ChampionshipUser::id), or null if there is none.
std::shared_ptr<ChampionshipUser> FindMember(const List<ChampionshipUser>& members, int entryId);

// Returns true if clubs can enter the season. They can't while the season is being prepared or closed.
bool IsOpenForEntries(const ChampionshipSeason& season);

// Returns true if the club plays in the tournament. Returns false for beginners, and before the tournament
// draw.
bool PlaysTournament(const ChampionshipSeason& season, const ChampionshipUser& entry);

// Returns true if the player can view the tournament. This is possible from the start of the first round, but
// not for beginners.
bool CanViewTournament(const ChampionshipSeason& season, const ChampionshipUser& entry);

// The competition whose matches include the club's next one, unless the club has played all of them. None if
// its next match hasn't been scheduled yet, and for beginners after the group stage.
enum class NextMatchKind { None, GroupLeague, Tournament };
NextMatchKind NextMatchKindOf(const ChampionshipSeason& season, const ChampionshipUser& entry);

// Where to look for a club's last match. LastMatchSourcesOf returns these values in search order.
enum class LastMatchSource { GroupLeague, Tournament, PreviousSeason };
std::vector<LastMatchSource> LastMatchSourcesOf(const ChampionshipSeason& season,
                                                const ChampionshipUser& entry);

// Returns the first match of the group league that hasn't been played yet, or null if there is none.
std::shared_ptr<ChampionshipMatch> NextGroupMatch(const List<ChampionshipMatch>& matches);

// Returns a club's next match of the tournament. Returns null if the club has no further match, or if its
// opponent isn't known yet. `matches` must contain only matches of this club.
std::shared_ptr<ChampionshipTournament> NextTournamentMatch(const List<ChampionshipTournament>& matches);

// Return the match that was played last, or null if no match has been played.
std::shared_ptr<ChampionshipMatch> LastGroupMatch(const List<ChampionshipMatch>& matches);
std::shared_ptr<ChampionshipTournament> LastTournamentMatch(const List<ChampionshipTournament>& matches);

}  // namespace game
