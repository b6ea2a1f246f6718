#pragma once
#include <functional>
#include <random>
#include <vector>

#include "sample/server/Club.h"

namespace sample {

// Simulated clubs of other players. Each division has the same number of them, with a strength that suits the
// division. They aren't saved, because their data is derived from their ids.
struct SimulatedClubs {
    static constexpr int clubsPerDivision = 32, idsPerDivision = 100;

    // Creates all simulated clubs, but not their footballers. World::Find adds the footballers of a club when
    // it returns the club for the first time.
    static game::List<Club> Create(std::int64_t now);
    static void SignFootballers(Club& club);  // adds footballers that suit the club's strength
    static bool Contains(int clubId);
    // Returns the division that suits a club's strength. The club's current division can differ after a
    // promotion or relegation.
    static int DivisionOf(int clubId);

    // Returns the ids of the simulated clubs that play in a division. The most suitable opponents for a club
    // with the total power `power` come first.
    static std::vector<int> FindOpponents(
        const game::List<Club>& clubs, int division, int power,
        const std::function<int(const Club&)>& currentDivisionOf = [](const Club& club) {
            return DivisionOf(club.Id());
        });
    // Returns the id of a random opponent for a friendly match, whose total power is close to `power`.
    static int ChooseOpponent(int power, std::mt19937& random);
};

}  // namespace sample
