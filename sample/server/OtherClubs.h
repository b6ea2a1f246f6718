#pragma once
#include <functional>
#include <random>
#include <vector>

#include "sample/server/Club.h"

namespace sample {

// Simulated clubs of other players: the same number in each division, with a strength that suits the
// division. They are generated from their ids whenever the world starts, so they need not be saved.
struct OtherClubs {
    static constexpr int clubsPerDivision = 32, idsPerDivision = 100;

    // Creates all clubs, the best-known ones first. Their footballers are only added when a club is looked
    // up.
    static game::List<Club> Create(std::int64_t now);
    static void SignFootballers(Club& club);
    static bool Contains(int clubId);
    // Returns the division that matches the club's strength. The club may play in another one for a season.
    static int DivisionOf(int clubId);

    // Returns the clubs of a division, in the order in which they join the league group of a club with that
    // power. Beginners play against clubs of similar strength, others against clubs of all strengths.
    static std::vector<int> GroupFor(
        const game::List<Club>& clubs, int division, int power,
        const std::function<int(const Club&)>& divisionNow = [](const Club& club) {
            return DivisionOf(club.Id());
        });
    // Returns a random club of similar strength, for a single match.
    static int OpponentFor(int power, std::mt19937& random);
};

}  // namespace sample
