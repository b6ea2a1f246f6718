#pragma once
#include <cstdint>
#include <map>

#include "game/net/ChampionshipSeasons.h"
#include "sample/server/Club.h"
#include "sample/server/MatchPlay.h"

namespace sample {

class World;

// An entry (ChampionshipUser) is a club's participation in a season. Its id combines the season and the
// club's id.
int EntryIdOf(int season, int clubId);
int ClubIdOfEntry(int entryId);

enum MatchType { League = 1, Cup = 2 };
constexpr int leagueMatches = 14;  // per club and season
constexpr int cupRounds = 4;

// The calendar of one season of the championship. A season lasts two weeks, consists of the steps in
// m_championship_sequence, and directly follows the previous season.
class SeasonCalendar {
public:
    static constexpr std::int64_t length = 14 * secondsPerDay;
    using Phase = game::SequencePhase;

    // Creates the calendar of the season that is in progress at `now`. `firstStart`: start of the first
    // season.
    SeasonCalendar(std::int64_t firstStart, std::int64_t now);

    int Season() const { return season; }
    int Step() const { return step; }  // ID of the current step in m_championship_sequence
    std::int64_t StartOfStep(int step) const;
    std::int64_t EndOfStep(int step) const;
    // Returns the start of a phase of the season or, if the phase has several matches, of match `number`.
    std::int64_t StartOf(Phase phase, int number = 1) const;
    std::int64_t End() const;

private:
    int season = 0, step = 0;
    std::int64_t start = 0;
};

// Test conditions for the current season, set by the developer command "season" (see sample/SampleWorld.h).
struct SeasonOverrides {
    bool hidesSeasons = false;  // true: the server replies as if there were no seasons
    // Replies report the season step with the number `step` as starting (`state` 0) or in progress (`state`
    // 1), and all other steps as finished.
    int step = 0, state = 0;
    bool isForfeited = false;  // the opponent has forfeited the latest league match of the player's club
    bool isCupSmall = false;   // the cup has fewer than 16 clubs, so some get a bye in the first round
};

// Enters a club in the current season and simulates all matches that should have been played by now. The club
// only plays league matches that start after `joinTime`; by default, it plays all of them. `orders` are the
// squads that the player has already chosen for single matches.
std::shared_ptr<Campaign> JoinSeason(World& world, Club& club, std::int64_t now,
                                     game::List<game::ChampionshipTeamOrder> orders = game::Empty,
                                     std::int64_t joinTime = 0);

// Returns a club's division in a season. The history of a simulated club is randomly generated, but agrees
// with the league tables that the player has seen.
int DivisionOf(const Club& club, int season, const Club& playerClub);

// Returns a club's rank in its league group, or 0 if it has none. Call it only after the league has begun.
// The rank of a simulated club outside the player's league group is randomly generated.
int RankOf(const Club& club, int season, const Club& playerClub);

// Brings a club up to date: enters it in new seasons, simulates its due matches, and restores its
// footballers' stamina. Each match uses the stamina that the footballers had at its kick-off.
void AdvanceSeasons(World& world, Club& club, std::int64_t now);

// Simulates a club's season up to `withdrawalTime`, then withdraws the club from it. Returns false if the
// club wasn't taking part in a season.
bool WithdrawFromSeason(World& world, Club& club, std::int64_t withdrawalTime);
// Lets a withdrawn club rejoin the season. It misses the league matches that have kicked off in the meantime.
void RejoinSeason(World& world, Club& club, Campaign& campaign, std::int64_t now);

// Returns the footballers that a computer-controlled club fields against `opponent`, or an empty list if
// `entryId` belongs to any other club.
game::List<game::MasterChallengeFootballer> ComputerFootballersOf(int entryId, const MatchSide& opponent);

// A championship match for which the client requests the line-ups or a replay. `playedFixture` contains the
// line-ups of past matches of the player's club. For other matches, it is null, and the clubs' current squads
// are used.
struct Fixture {
    int id = 0;
    int type = 0;  // a MatchType
    int homeEntryId = 0, awayEntryId = 0;
    int homeScore = 0, awayScore = 0;
    bool isPlayed = false;
    std::shared_ptr<PlayedFixture> playedFixture;
};
std::pair<MatchSide, MatchSide> SidesOf(const World& world, const Fixture& fixture, std::int64_t now);
PlayedMatch ReplayMatch(const World& world, const Fixture& fixture, std::int64_t now);

// Returns a club's results in all its seasons. Ranks are only set for competitions that are over. The league
// tables of the player's club contain the results of the simulated clubs in its group.
game::List<game::ChampionshipProfile> SeasonResultsOf(const Club& club, int currentSeason,
                                                      const Club& playerClub);

}  // namespace sample
