#pragma once
#include <cstdint>
#include <map>

#include "game/net/ChampionshipSeasons.h"
#include "sample/server/Club.h"
#include "sample/server/MatchPlay.h"

namespace sample {

class World;

enum MatchType { League = 1, Cup = 2 };
constexpr int leagueMatches = 14, cupRounds = 4;  // number of matches and rounds per club

// The calendar of the championship: consecutive seasons of two weeks, each with the steps of
// m_championship_sequence.
class SeasonCalendar {
public:
    static constexpr std::int64_t length = 14 * secondsOfDay;
    using Phase = game::SequencePhase;

    // Finds the season at the time `now` and its latest step that has begun.
    SeasonCalendar(std::int64_t firstStart, std::int64_t now);

    int Season() const { return season; }
    int Step() const { return step; }
    std::int64_t StartOfStep(int step) const;
    std::int64_t EndOfStep(int step) const;
    // Start of a phase, or of match `number` within it.
    std::int64_t StartOf(Phase phase, int number = 1) const;
    std::int64_t End() const;

private:
    int season = 0, step = 0;
    std::int64_t start = 0;
};

// Options of the command "season", apart from the step.
struct SeasonOverrides {
    bool isNone = false;       // no season has ever taken place
    int step = 0, state = 0;   // `state` is reported for `step`, and all other steps are reported as finished
    bool isForfeited = false;  // the opponent doesn't appear for the player's latest league match
    bool isCupSmall = false;   // fewer than 16 clubs, so that some advance without playing
};

// Enters a club in the current season and plays all matches that are due. The club's own league matches up to
// the time `entered` are left out.
std::shared_ptr<Campaign> JoinSeason(World& world, Club& club, std::int64_t now,
                                     game::List<game::ChampionshipTeamOrder> orders = game::Empty,
                                     std::int64_t entered = 0);

// Returns the club's division in a season. Clubs without a player are promoted and relegated, too: according
// to the league tables that `player` has seen, and otherwise pseudo-randomly but reproducibly.
int DivisionOf(const Club& club, int season, const Club& player);

// Returns the club's rank in its league group. 0 before its first match, in the beginners' division, and for
// clubs outside the group of `player`.
int RankOf(const Club& club, int season, const Club& player);

// Plays all matches of a club that are due, enters it in each new season, and restores its footballers'
// stamina. Each match uses their stamina at its kick-off.
void AdvanceSeasons(World& world, Club& club, std::int64_t now);

// Withdraws a club whose player was absent for too long. `then` is the time at which it lost its place.
// Returns false if it had none.
bool WithdrawFromSeason(World& world, Club& club, std::int64_t then);
// The player rejoins the season. League matches that have started in the meantime take place without the
// club.
void RejoinSeason(World& world, Club& club, Campaign& campaign, std::int64_t now);

// Returns the footballers that a computer-controlled club fields against that side. Empty for other clubs.
game::List<game::MasterChallengeFootballer> ComputerFootballersOf(int entry, const MatchSide& opponent);

// A match of the championship, used to look up its line-ups or to replay it. Matches of the player's club
// keep the line-ups they were played with; others use the clubs' current squads. `type` is a MatchType.
struct Fixture {
    int id = 0, type = 0;
    int home = 0, away = 0;  // ids of the clubs' entries
    int homeScore = 0, awayScore = 0;
    bool isPlayed = false;
    std::shared_ptr<PlayedFixture> playedFixture;
};
std::pair<MatchSide, MatchSide> SidesOf(const World& world, const Fixture& fixture, std::int64_t now);
PlayedMatch ReplayMatch(const World& world, const Fixture& fixture, std::int64_t now);

// Returns the results of all seasons of a club, consistent with what `player` has seen. Ranks are only set
// for competitions that are over.
game::List<game::ChampionshipProfile> SeasonsOf(const Club& club, int currentSeason, const Club& player);

// An entry is a club's participation in a season. Its id combines both.
int EntryOf(int season, int userId);
int ClubOfEntry(int entry);

}  // namespace sample
