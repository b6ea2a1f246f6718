#pragma once
#include <functional>
#include <random>
#include <vector>

#include "sample/server/Club.h"

namespace sample {

// The clubs of the other players: as many in each division, and about as strong as it is. They are made from
// their numbers whenever the world starts, so that nothing of them has to be kept.
struct OtherClubs {
    static constexpr int ofDivision = 32, numbersOfDivision = 100;

    // All of them, the best known first; their footballers sign when somebody looks for the club.
    static game::List<Club> Found(std::int64_t now);
    static void SignFootballers(Club& club);
    static bool IsOne(int clubId);
    static int DivisionOf(int clubId);  // that fits its strength; it may be in another one for a season

    // Whom of these a club of that power meets in the league; who comes later steps in for somebody missing.
    // Beginners meet clubs like themselves, everybody else all kinds of clubs of the division.
    static std::vector<int> GroupFor(
        const game::List<Club>& clubs, int division, int power,
        const std::function<int(const Club&)>& divisionNow = [](const Club& club) {
            return DivisionOf(club.Id());
        });
    // Somebody about as strong, for a single match.
    static int OpponentFor(int power, std::mt19937& random);
};

}  // namespace sample
