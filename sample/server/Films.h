#pragma once
#include <algorithm>
#include <map>
#include <optional>
#include <ranges>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "game/masterdata/match/HighlightAction.h"

namespace sample {

// What there is to show of a match, read from the tables once: the highlights of attacks by their outcome
// and the wing on which they run, and those of fouls and set pieces.
class Films {
public:
    static const Films& All();

    enum Wing { Left = 1, Middle = 3, Right = 5 };
    enum SetPiece { FreeKick = 1, Penalty = 2, Corner = 3 };

    struct Attack {
        int pickup = 0, highlight = 0;
        int keyScene = 0;  // 1 to 5, or 6: the shot
        // For each of the five scenes on the way: whether there is one, and whether somebody else has the
        // ball after it.
        struct Step {
            bool isThere = false, passesOn = false;
        } steps[5];
        bool returns = false;  // who wins the duel also shoots
        bool isHeader = false;
        std::vector<std::string> scenes;
    };

    struct Seen {  // what a match has shown
        std::set<int> highlights;
        std::set<std::string> scenes;
    };
    struct Outcome {
        game::HighlightActionType action = {};
        game::HighlightActionResultType duel = {};
        game::HighlightShootResultType shot = {};
        Wing wing = Middle;
        bool returns = false;
        std::optional<bool> isHeader;  // as the name of the shooter's skill says
    };
    // Draws one of those with the fewest faults, and adds it to what was seen. From small to great: another
    // wing, scenes seen before, a header that isn't called so, another man who shoots, a highlight seen before.
    template <class Random>
    const Attack& Draw(const Outcome& outcome, Seen& seen, Random& random) const {
        const bool isLost = outcome.duel == game::HighlightActionResultType::Failure;
        std::vector<std::pair<int, const Attack*>> choice;
        for (Wing wing : {Left, Middle, Right})
            for (const Attack& attack : attacks.at({outcome.action, outcome.duel, outcome.shot, wing})) {
                auto isSeen = [&](const auto& scene) { return seen.scenes.contains(scene); };
                int faults = 10 * static_cast<int>(std::ranges::count_if(attack.scenes, isSeen));
                if (wing != outcome.wing) faults += wing == Middle ? 5 : 9;
                if (outcome.isHeader && attack.isHeader != *outcome.isHeader) faults += 100;
                if (!isLost && attack.returns != outcome.returns) faults += 200;
                if (seen.highlights.contains(attack.highlight)) faults += 400;
                choice.emplace_back(faults, &attack);
            }
        const int fewest = std::ranges::min(choice).first;
        std::erase_if(choice, [&](const auto& each) { return each.first > fewest; });
        const Attack& attack = *choice[random() % choice.size()].second;
        seen.highlights.insert(attack.highlight);
        seen.scenes.insert(attack.scenes.begin(), attack.scenes.end());
        return attack;
    }

    // One of these highlights, if possible with a scene that this match hasn't shown yet; and adds it.
    template <class Random>
    static int Draw(std::vector<int> highlights, Seen& seen, Random& random) {
        auto isSeen = [&](int highlight) { return seen.scenes.contains(SceneOf(highlight)); };
        if (!std::ranges::all_of(highlights, isSeen)) std::erase_if(highlights, isSeen);
        const int highlight = highlights[random() % highlights.size()];
        seen.scenes.insert(SceneOf(highlight));
        return highlight;
    }

    // The pickup row with lines for a goal that turns the match, or the one for any goal.
    enum Turning { FirstGoal = 1000, Equaliser = 2000, LateLead = 3000 };
    int WithLines(const Attack& attack, Turning turning) const {
        return pickups.contains(attack.pickup + turning) ? attack.pickup + turning : attack.pickup;
    }

    // Highlights to draw from. Card: 0 none, 1 yellow, 2 red.
    const std::vector<int>& Fouls(bool isInjured, int card) const { return fouls.at({isInjured, card}); }
    const std::vector<int>& SetPieces(SetPiece type, bool isGoal) const {
        return setPieces.at({type, isGoal});
    }
    const std::vector<int>& ShotsBehind() const { return shotsBehind; }  // a corner follows
    bool IsInArea(int highlight) const { return inArea.contains(highlight); }

private:
    Films();
    static std::string SceneOf(int highlight);  // the one that tells it from others

    std::map<std::tuple<game::HighlightActionType, game::HighlightActionResultType,
                        game::HighlightShootResultType, int>,
             std::vector<Attack>>
        attacks;
    std::set<int> pickups, inArea;
    std::map<std::pair<int, int>, std::vector<int>> fouls, setPieces;
    std::vector<int> shotsBehind;
};

}  // namespace sample
