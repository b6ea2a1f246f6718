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
    Special,
    Bond,
    Wall,
    Change,
    Tactics,
    Final
};

// The events and the result that the next match must have. Set by the command "match EVENT … GOALS-GOALS seed
// NUMBER", with the player's goals first. Set pieces lead to goals unless the result forbids it; cards and
// injuries can hit either side.
struct MatchOverrides : game::DataBasis {
    game::List<int> events = game::Empty;  // values of MatchEvent
    std::optional<int> home_goals, away_goals;
    int seed = 0;  // 0: none

    RECORD(MatchOverrides, events, home_goals, away_goals, seed)

    static constexpr const char* help =
        "match yellow|secondyellow|red|keeperred|injury|freekick|penalty|corner|special|bond|wall|change|"
        "tactics|final … 2-1 seed NUMBER";
    // Parses the words of the command. Returns an error message, or an empty string on success.
    static std::string Read(const std::vector<std::string>& words, MatchOverrides& overrides);

    bool Take(MatchEvent event);  // returns true and removes the event if it is requested
    MatchOverrides ForPlayer(bool isHome) const;
};

}  // namespace sample
