#pragma once
#include <cstdint>
#include <map>

#include "game/net/ChampionshipSeasons.h"
#include "sample/server/Club.h"
#include "sample/server/MatchPlay.h"

namespace sample {

class World;

enum MatchType { League = 1, Cup = 2 };
constexpr int leagueMatches = 14, cupRounds = 4;  // of each club

// The calendar of the championship: seasons of two weeks, one after the other, with the steps of the tables.
class SeasonCalendar {
public:
    static constexpr std::int64_t length = 14 * secondsOfDay;
    using Phase = game::SequencePhase;

    // The season that runs at a time, and the last step that has begun.
    SeasonCalendar(std::int64_t firstStart, std::int64_t now);

    int Season() const { return season; }
    int Step() const { return step; }
    std::int64_t StartOfStep(int step) const;
    std::int64_t EndOfStep(int step) const;
    // When the first step of a phase, or a match of it, begins.
    std::int64_t StartOf(Phase phase, int number = 1) const;
    std::int64_t End() const;

private:
    int season = 0, step = 0;
    std::int64_t start = 0;
};

// What the command "season" asks for beside a step.
struct SeasonWishes {
    bool isNone = false;       // there has never been one
    int step = 0, state = 0;   // the state that this step is told to have; every other one is at its end
    bool isForfeited = false;  // the player's latest match of the league
    bool isCupSmall = false;   // some clubs go on without playing
};

// Enters a club in the season that runs. It plays all its matches but those that began before it entered.
std::shared_ptr<Campaign> JoinSeason(World& world, Club& club, std::int64_t now,
                                     game::List<game::ChampionshipTeamOrder> orders = game::Empty,
                                     std::int64_t entered = 0);

// Where a club plays in a season. That of others, which go up and down, too, follows from the player's tables
// as far as they tell it.
int DivisionOf(const Club& club, int season, const Club& player);

// The place of a club in its group, 0 before its first match. Beginners have none, and of others only those
// in the player's group are known.
int PlaceOf(const Club& club, int season, const Club& player);

// Plays everything that is due in the seasons of a club, which goes on in each new season by itself, and lets
// its footballers rest: each match finds them as they are at its kick-off.
void AdvanceSeasons(World& world, Club& club, std::int64_t now);

// The player was away for so long that his club lost its place then. Whether it had one.
bool GiveUpPlace(World& world, Club& club, std::int64_t then);
// He enters that season again. What the league has played meanwhile it played without his club.
void TakePlaceBack(World& world, Club& club, Campaign& campaign, std::int64_t now);

// Those who play for a computer club against that side; none for a player's.
game::List<game::MasterChallengeFootballer> ComputerFootballersOf(int entry, const MatchSide& opponent);

// The line-ups of a fixture, and the match scene by scene: the player's own as they were, those of others
// with today's squads. type: 1 the league, 2 the tournament.
struct Fixture {
    int id = 0, type = 0;
    int home = 0, away = 0;  // entries
    int homeScore = 0, awayScore = 0;
    bool isPlayed = false;
    std::shared_ptr<PlayedFixture> kept;
};
std::pair<MatchSide, MatchSide> SidesOf(const World& world, const Fixture& fixture, std::int64_t now);
PlayedMatch ReplayMatch(const World& world, const Fixture& fixture, std::int64_t now);

// How all seasons of a club went, from its first one on, as the player who asks has seen them. There are
// places only where a competition is over.
game::List<game::ChampionshipProfile> SeasonsOf(const Club& club, int currentSeason, const Club& player);

// Entries are numbered by season and club.
int EntryOf(int season, int userId);
int ClubOfEntry(int entry);

}  // namespace sample
