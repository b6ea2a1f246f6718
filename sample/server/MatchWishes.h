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

// What a match shall contain, by the command "match EVENT … GOALS-GOALS seed NUMBER", the player's goals
// first. Set pieces score, unless the score forbids it; cards and injuries fall to either side.
struct MatchWishes : game::DataBasis {
    game::List<int> events = game::Empty;  // MatchEvents
    std::optional<int> home_goals, away_goals;
    int seed = 0;  // 0: none

    RECORD(MatchWishes, events, home_goals, away_goals, seed)

    static constexpr const char* help =
        "match yellow|secondyellow|red|keeperred|injury|freekick|penalty|corner|special|bond|wall|change|"
        "tactics|final … 2-1 seed NUMBER";
    // Empty when the words were understood, otherwise what is wrong.
    static std::string Read(const std::vector<std::string>& words, MatchWishes& wishes);

    bool Takes(MatchEvent event);  // removes it
    MatchWishes ForPlayer(bool isHome) const;
};

}  // namespace sample
