/*
 * Turns the words of a match command into a list of wanted events, a score and a seed. Read()
 * fills the wishes, Takes() then uses up the events one at a time, and ForPlayer() turns the
 * player's score into home and away goals.
 */
#include "sample/server/MatchWishes.h"

#include <algorithm>
#include <cstdio>
#include <iterator>

namespace sample {

namespace {

// Must keep the order of MatchEvent, because Read() casts the index to the enum.
constexpr const char* names[] = {"yellow",   "secondyellow", "red",     "keeperred", "injury",
                                 "freekick", "penalty",      "corner",  "special",   "bond",
                                 "wall",     "change",       "tactics", "final"};
constexpr int mostGoals = 9;

}  // namespace

std::string MatchWishes::Read(const std::vector<std::string>& words, MatchWishes& wishes) {
    wishes = {};
    // Skips words[0], the command itself.
    for (std::size_t i = 1; i < words.size(); i++) {
        const std::string& word = words[i];
        int own = 0, other = 0;
        // Catches trailing characters: "2-1" converts two values, but "2-1x" three, and is
        // refused.
        char rest = 0;
        if (auto name = std::ranges::find(names, word); name != std::end(names)) {
            auto event = static_cast<MatchEvent>(name - names);
            // Asking for a second yellow card also adds the first.
            if (event == MatchEvent::SecondYellow)
                wishes.events.push_back(static_cast<int>(MatchEvent::Yellow));
            wishes.events.push_back(static_cast<int>(event));
        } else if (word == "seed" && i + 1 < words.size() && std::atoi(words[i + 1].c_str()) > 0) {
            wishes.seed = std::atoi(words[++i].c_str());
        } else if (std::sscanf(word.c_str(), "%d-%d%c", &own, &other, &rest) == 2 && own >= 0 && other >= 0 &&
                   own <= mostGoals && other <= mostGoals) {
            wishes.home_goals = own, wishes.away_goals = other;
        } else {
            // sizeof counts the terminating null, so this skips "match" and the space after it.
            return "match doesn't know \"" + word + "\"; it takes " + (help + sizeof("match"));
        }
    }
    return "";
}

bool MatchWishes::Takes(MatchEvent event) {
    auto found = std::ranges::find(events, static_cast<int>(event));
    if (found == events.end()) return false;
    // Erases one entry only, so "corner corner" can be taken twice.
    events.erase(found);
    return true;
}

MatchWishes MatchWishes::ForPlayer(bool isHome) const {
    MatchWishes wishes = *this;
    // For an away player, 2-1 becomes one home goal and two away goals.
    if (!isHome) std::swap(wishes.home_goals, wishes.away_goals);
    return wishes;
}

}  // namespace sample
