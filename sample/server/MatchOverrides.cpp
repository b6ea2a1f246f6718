/*
 * Turns the words of a "match" command into the events, goals and seed for a match. Read() tries
 * each word as an event name, then as a result, then as the seed option, and stops at the first
 * that fits none. WithHomeFirst() later reorders the goals for the match.
 */
#include "sample/server/MatchOverrides.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <iterator>

namespace sample {

namespace {

// In the order of MatchEvent.
constexpr const char* eventNames[] = {"yellow",   "secondyellow", "red",     "keeperred", "injury",
                                      "freekick", "penalty",      "corner",  "special",   "bond",
                                      "wall",     "change",       "tactics", "final"};

std::optional<MatchEvent> FindEvent(const std::string& name) {
    const auto found = std::ranges::find(eventNames, name);
    if (found == std::end(eventNames)) return std::nullopt;
    return static_cast<MatchEvent>(found - eventNames);
}

// Reads a result such as "2-1".
std::optional<std::pair<int, int>> ParseResult(const std::string& text) {
    constexpr int maxGoals = 9;
    int scored = 0, conceded = 0;
    char trailing = 0;  // anything after the second number makes the text invalid
    // "2-1" yields 2 conversions, "2-1x" yields 3 and "2" only 1, so just the first is accepted.
    if (std::sscanf(text.c_str(), "%d-%d%c", &scored, &conceded, &trailing) != 2) return std::nullopt;
    if (scored < 0 || conceded < 0 || scored > maxGoals || conceded > maxGoals) return std::nullopt;
    return std::pair(scored, conceded);
}

}  // namespace

std::string MatchOverrides::Read(const std::vector<std::string>& words, MatchOverrides& overrides) {
    // Clears earlier settings, so "match" alone resets everything. After an error, the options
    // read before the wrong word remain set.
    overrides = {};
    for (std::size_t i = 1; i < words.size(); i++) {
        const std::string& word = words[i];
        // A missing or non-numeric word gives 0, which sends "seed" to the error branch below.
        const int nextNumber = i + 1 < words.size() ? std::atoi(words[i + 1].c_str()) : 0;
        if (const auto event = FindEvent(word)) {
            // A second yellow card needs a first one.
            if (*event == MatchEvent::SecondYellow)
                overrides.events.push_back(static_cast<int>(MatchEvent::Yellow));
            overrides.events.push_back(static_cast<int>(*event));
        } else if (const auto result = ParseResult(word)) {
            overrides.home_goals = result->first;
            overrides.away_goals = result->second;
        } else if (word == "seed" && nextNumber > 0) {
            overrides.seed = nextNumber;
            i++;  // skips the number
        } else {
            const char* options = help + std::strlen("match ");
            return "unknown option \"" + word + "\" of match. Available: " + options;
        }
    }
    return "";
}

MatchOverrides MatchOverrides::WithHomeFirst(bool isHome) const {
    MatchOverrides overrides = *this;
    // For an away club, 2-1 becomes 1 home goal and 2 away goals; unset goals stay unset.
    if (!isHome) std::swap(overrides.home_goals, overrides.away_goals);
    return overrides;
}

}  // namespace sample
