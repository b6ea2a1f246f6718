#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/net/DataBasis.h"

namespace sample {

enum class MatchEvent {
    Yellow,
    SecondYellow,
    Red,
    KeeperRed,
    Injury,
    FreeKick,
    Penalty,
    Corner,
    Special,  // attacking special skill of one footballer
    Bond,     // attacking special skill of several footballers
    Wall,     // defensive special skill
    Change,   // substitution
    Tactics,  // change of tactics
    Final     // attack that decides a tied cup match
};

// The events and the result that the next match must have. Set by the command "match EVENT … GOALS-GOALS seed
// NUMBER", with the goals of the player's club first. Requested set pieces lead to goals if the result allows
// it. Cards and injuries can affect either side.
struct MatchOverrides : game::DataBasis {
    game::List<int> events = game::Empty;  // values of MatchEvent
    std::optional<int> home_goals, away_goals;
    int seed = 0;  // seed of the random number generator; 0: not set

    RECORD(MatchOverrides, events, home_goals, away_goals, seed)

    static constexpr const char* help =
        "match yellow|secondyellow|red|keeperred|injury|freekick|penalty|corner|special|bond|wall|change|"
        "tactics|final … 2-1 seed NUMBER";
    // Parses the words of the command "match". Returns an error message, or an empty string on success.
    static std::string Read(const std::vector<std::string>& words, MatchOverrides& overrides);

    // Read() stores the goals of the player's club in `home_goals`. This function returns a copy in which the
    // fields belong to the home and the away team. `isHome` is true if the player's club is the home team.
    MatchOverrides WithHomeFirst(bool isHome) const;
};

}  // namespace sample
