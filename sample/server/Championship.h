#pragma once
#include <cstdint>
#include <map>

#include "sample/server/Club.h"
#include "sample/server/MatchPlay.h"

namespace sample {

class World;

// The calendar of the championship: seasons of two weeks, one after the other, with the steps of the tables.
class SeasonCalendar {
public:
    enum Phase {
        SeasonStart = 1,
        GroupLeagueInit,
        GroupLeagueMatch,
        GroupLeagueResult,
        TournamentInit,
        TournamentMatch,
        TournamentResult,
        SeasonResult
    };

    // The season that runs at a time, and the last step that has begun.
    SeasonCalendar(std::int64_t firstStart, std::int64_t now);

    int Season() const { return season; }
    int Step() const { return step; }
    std::int64_t StartOfStep(int step) const;
    // When the first step of a phase, or a match of it, begins.
    std::int64_t StartOf(Phase phase, int number = 1) const;
    std::int64_t End() const;

private:
    int season = 0, step = 0;
    std::int64_t start = 0;
};

// Enters a club; what its group has played already is played with its squad.
std::shared_ptr<Campaign> JoinSeason(World& world, Club& club, std::int64_t now);

// Plays everything that is due in the seasons of a club.
void AdvanceSeasons(World& world, Club& club, std::int64_t now);

// The same match again, scene by scene.
PlayedMatch ReplayMatch(const World& world, int homeEntry, int awayEntry, int homeScore, int awayScore,
                        int matchId);

// Entries are numbered by season and club.
int EntryOf(int season, int userId);
int ClubOfEntry(int entry);

}  // namespace sample
