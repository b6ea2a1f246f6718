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

// The highlights that can be shown in a match, read from the master tables once: attacks by outcome and wing,
// fouls and set pieces. A highlight is a sequence of scenes.
class Highlights {
public:
    static const Highlights& All();

    enum Wing { Left = 1, Middle = 3, Right = 5 };
    enum SetPiece { FreeKick = 1, Penalty = 2, Corner = 3 };

    struct Attack {
        int pickup = 0, highlight = 0;
        int keyScene = 0;  // the scene with the duel, from 1; 6: the shot
        // The five scenes before the shot: whether each exists, and whether another attacker has the ball
        // after it.
        struct Step {
            bool exists = false, passesOn = false;
        } steps[5];
        bool attackerShoots = false;  // the attacker who wins the duel is also the shooter
        bool isHeader = false;
        std::vector<std::string> scenes;
    };

    struct Seen {  // what a match has already shown
        std::set<int> highlights;
        std::set<std::string> scenes;
    };
    struct Outcome {
        game::HighlightActionType action = {};
        game::HighlightActionResultType duel = {};
        game::HighlightShootResultType shot = {};
        Wing wing = Middle;
        bool attackerShoots = false;
        std::optional<bool> isHeader;  // whether the shooter's skill is a header; empty if he uses none
    };
    // Chooses a random attack among those with the lowest penalty, and adds it to `seen`. Reasons for a
    // penalty, from least to greatest: another wing, scenes already shown, a header that doesn't match the
    // skill, another shooter, a highlight already shown.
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
                if (!isLost && attack.attackerShoots != outcome.attackerShoots) faults += 200;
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

    // Chooses one of these highlights, if possible with a scene that this match hasn't shown yet, and adds
    // the scene to `seen`.
    template <class Random>
    static int Draw(std::vector<int> highlights, Seen& seen, Random& random) {
        auto isSeen = [&](int highlight) { return seen.scenes.contains(SceneOf(highlight)); };
        if (!std::ranges::all_of(highlights, isSeen)) std::erase_if(highlights, isSeen);
        const int highlight = highlights[random() % highlights.size()];
        seen.scenes.insert(SceneOf(highlight));
        return highlight;
    }

    // The pickup row with special commentary for a goal that turns the match, or the normal row if there is
    // none.
    enum Turning { FirstGoal = 1000, Equaliser = 2000, LateLead = 3000 };
    int WithCommentary(const Attack& attack, Turning turning) const {
        return pickups.contains(attack.pickup + turning) ? attack.pickup + turning : attack.pickup;
    }

    // Highlights to choose from. Card: 0 none, 1 yellow, 2 red.
    const std::vector<int>& Fouls(bool isInjured, int card) const { return fouls.at({isInjured, card}); }
    const std::vector<int>& SetPieces(SetPiece type, bool isGoal) const {
        return setPieces.at({type, isGoal});
    }
    const std::vector<int>& ShotsBehind() const { return shotsBehind; }  // followed by a corner
    bool IsInArea(int highlight) const { return inArea.contains(highlight); }

private:
    Highlights();
    static std::string SceneOf(int highlight);  // the scene that distinguishes it from other highlights

    std::map<std::tuple<game::HighlightActionType, game::HighlightActionResultType,
                        game::HighlightShootResultType, int>,
             std::vector<Attack>>
        attacks;
    std::set<int> pickups, inArea;
    std::map<std::pair<int, int>, std::vector<int>> fouls, setPieces;
    std::vector<int> shotsBehind;
};

}  // namespace sample
