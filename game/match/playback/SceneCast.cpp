/*
 * Casts each side separately: lines up its men, named ones first, and its places, used ones first,
 * then pairs the two lists by index. A shortage therefore empties unused places first.
 */
#include "game/match/playback/SceneCast.h"

#include <algorithm>

namespace game {
namespace {

void Fill(SceneCast::Team& team, int first, const std::array<bool, SceneCast::places>& isUsed,
          std::array<int, SceneCast::places>& cast) {
    std::vector<int> men;
    auto add = [&](int model) {
        if (model != team.keeper && std::find(men.begin(), men.end(), model) == men.end())
            men.push_back(model);
    };
    for (int model : team.named) add(model);
    for (int model : team.onPitch) add(model);
    std::vector<int> order;  // places that the scene uses, then the others
    for (bool used : {true, false})
        for (int i = first; i < first + SceneCast::side - 1; ++i)
            if (isUsed[i] == used) order.push_back(i);
    // With 9 men for the 10 outfield places, the last place in `order` gets -1. Surplus men are
    // left out.
    for (std::size_t i = 0; i < order.size(); ++i) cast[order[i]] = i < men.size() ? men[i] : -1;
    cast[first + SceneCast::side - 1] = team.keeper;
}

}  // namespace

std::array<int, SceneCast::places> SceneCast::Choose(Team attack, Team defense,
                                                     const std::array<bool, places>& isUsed) {
    // Needs no initial values, as the two calls write places 0 to 10 and 11 to 21.
    std::array<int, places> cast;
    Fill(attack, 0, isUsed, cast);
    Fill(defense, side, isUsed, cast);
    return cast;
}

}  // namespace game
