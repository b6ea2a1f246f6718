#include "sample/server/MatchOverrides.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

namespace sample {

namespace {

constexpr const char* names[] = {"yellow",   "secondyellow", "red",     "keeperred", "injury",
                                 "freekick", "penalty",      "corner",  "special",   "bond",
                                 "wall",     "change",       "tactics", "final"};
constexpr int maxGoals = 9;

}  // namespace

std::string MatchOverrides::Read(const std::vector<std::string>& words, MatchOverrides& overrides) {
    overrides = {};
    for (std::size_t i = 1; i < words.size(); i++) {
        const std::string& word = words[i];
        int own = 0, other = 0;
        char trailing = 0;
        if (auto name = std::ranges::find(names, word); name != std::end(names)) {
            auto event = static_cast<MatchEvent>(name - names);
            if (event == MatchEvent::SecondYellow)
                overrides.events.push_back(static_cast<int>(MatchEvent::Yellow));
            overrides.events.push_back(static_cast<int>(event));
        } else if (word == "seed" && i + 1 < words.size() && std::atoi(words[i + 1].c_str()) > 0) {
            overrides.seed = std::atoi(words[++i].c_str());
        } else if (std::sscanf(word.c_str(), "%d-%d%c", &own, &other, &trailing) == 2 && own >= 0 &&
                   other >= 0 && own <= maxGoals && other <= maxGoals) {
            overrides.home_goals = own;
            overrides.away_goals = other;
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
