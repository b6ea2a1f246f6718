#include "sample/server/MatchOverrides.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

namespace sample {

namespace {

constexpr const char* names[] = {"yellow",   "secondyellow", "red",     "keeperred", "injury",
                                 "freekick", "penalty",      "corner",  "special",   "bond",
                                 "wall",     "change",       "tactics", "final"};

std::optional<MatchEvent> FindEvent(const std::string& name) {
    const auto found = std::ranges::find(names, name);
    if (found == std::end(names)) return std::nullopt;
    return static_cast<MatchEvent>(found - names);
}

// Reads a result such as "2-1".
std::optional<std::pair<int, int>> ParseResult(const std::string& text) {
    constexpr int maxGoals = 9;
    int own = 0, other = 0;
    char trailing = 0;
    if (std::sscanf(text.c_str(), "%d-%d%c", &own, &other, &trailing) != 2) return std::nullopt;
    if (own < 0 || other < 0 || own > maxGoals || other > maxGoals) return std::nullopt;
    return std::pair(own, other);
}

}  // namespace

std::string MatchOverrides::Read(const std::vector<std::string>& words, MatchOverrides& overrides) {
    overrides = {};
    for (std::size_t i = 1; i < words.size(); i++) {
        const std::string& word = words[i];
        const int nextNumber = i + 1 < words.size() ? std::atoi(words[i + 1].c_str()) : 0;
        if (const auto event = FindEvent(word)) {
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
            return "unknown option \"" + word + "\" of match. Available: " + (help + sizeof("match"));
        }
    }
    return "";
}

bool MatchOverrides::Take(MatchEvent event) {
    auto found = std::ranges::find(events, static_cast<int>(event));
    if (found == events.end()) return false;
    events.erase(found);
    return true;
}

MatchOverrides MatchOverrides::WithHomeFirst(bool isHome) const {
    MatchOverrides overrides = *this;
    if (!isHome) std::swap(overrides.home_goals, overrides.away_goals);
    return overrides;
}

}  // namespace sample
