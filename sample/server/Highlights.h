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

// All highlights that the client can show in a match: attacks, fouls and set pieces. A highlight is a
// sequence of 3D scenes. Read once from the master tables.
class Highlights {
public:
    static const Highlights& All();

    enum Wing { Left = 1, Middle = 3, Right = 5 };  // the columns of the grid where attacks can take place
    enum SetPiece { FreeKick = 1, Penalty = 2, Corner = 3 };

    struct AttackHighlight {
        int pickup = 0;     // id in m_match_highlight_pickup
        int highlight = 0;  // id in m_match_highlight
        int keyScene = 0;   // number of the scene with the duel: 1 to 5, or 6 for the shot
        // For each scene before the shot: true if another attacker has the ball afterwards. An attack has up
        // to five such scenes.
        bool changesCarrier[5] = {};
        bool attackerShoots = false;  // the attacker who wins the duel is also the shooter
        bool isHeader = false;
        std::vector<std::string> scenes;  // "R" at the end of a name marks the version for the other wing
    };

    struct History {  // what a match has already shown
        std::set<int> highlights;
        std::map<std::string, int> scenes;  // how often each scene has been shown, on any wing
        // The scenes with their wings, and whether the home team attacked in them.
        std::set<std::pair<std::string, bool>> views;
        int CountOf(const std::string& scene) const {
            const auto found = scenes.find(scene);
            return found == scenes.end() ? 0 : found->second;
        }
    };
    struct Outcome {  // what the highlight of an attack must show
        game::HighlightActionType action = {};
        game::HighlightActionResultType duel = {};
        game::HighlightShootResultType shot = {};
        Wing wing = Middle;
        bool isHomeTeam = false;
        bool attackerShoots = false;
        std::optional<bool> isHeader;  // whether the shooter uses a header skill; empty if he uses no skill
    };
    // Chooses the attack that matches `outcome` best and repeats as little as possible of what the match has
    // already shown. Adds the attack to `history`.
    template <class Random>
    const AttackHighlight& ChooseAttack(const Outcome& outcome, History& history, Random& random) const {
        std::vector<std::pair<int, const AttackHighlight*>> candidates;  // with their costs
        for (Wing wing : {Left, Middle, Right})
            for (const auto& attack : attacks.at({outcome.action, outcome.duel, outcome.shot, wing}))
                candidates.emplace_back(CostOf(attack, wing, outcome, history), &attack);
        const int lowestCost = std::ranges::min(candidates).first;
        std::erase_if(candidates, [&](const auto& candidate) { return candidate.first > lowestCost; });

        const AttackHighlight& attack = *candidates[random() % candidates.size()].second;
        history.highlights.insert(attack.highlight);
        for (const std::string& scene : attack.scenes) {
            history.scenes[Unmirrored(scene)]++;
            history.views.emplace(scene, outcome.isHomeTeam);
        }
        return attack;
    }

    // Chooses one of the `highlights` whose scenes the match has shown least often, at random, and adds its
    // scene to `history`. For fouls and set pieces.
    template <class Random>
    static int ChooseRarest(std::vector<int> highlights, History& history, Random& random) {
        auto count = [&](int highlight) { return history.CountOf(SceneOf(highlight)); };
        const int lowestCount = count(std::ranges::min(highlights, {}, count));
        std::erase_if(highlights, [&](int highlight) { return count(highlight) > lowestCount; });
        const int highlight = highlights[random() % highlights.size()];
        history.scenes[SceneOf(highlight)]++;
        return highlight;
    }

    // Returns the row of m_match_highlight_pickup for an attack that ends with a decisive goal. This is the
    // attack's normal row, unless there is one with special commentary on such a goal.
    enum TurningPoint { FirstGoal = 1000, Equaliser = 2000, LateLead = 3000 };
    int PickupWithCommentary(const AttackHighlight& attack, TurningPoint turningPoint) const {
        return pickups.contains(attack.pickup + turningPoint) ? attack.pickup + turningPoint : attack.pickup;
    }

    // Return the ids of all highlights that show this kind of foul or set piece. `card` is the card that the
    // referee shows for the foul. 0: none, 1: yellow, 2: red.
    const std::vector<int>& Fouls(bool isInjured, int card) const { return fouls.at({isInjured, card}); }
    const std::vector<int>& SetPieces(SetPiece type, bool isGoal) const {
        return setPieces.at({type, isGoal});
    }
    // Returns the shots that the goalkeeper deflects behind on the side of the highlight `corner`: either
    // shots from open play, or those after an earlier corner.
    const std::vector<int>& DeflectedShots(int corner, bool isAfterCorner) const;
    // Returns true if the foul happens in the penalty area.
    bool IsInPenaltyArea(int highlight) const { return penaltyAreaFouls.contains(highlight); }

private:
    Highlights();
    // Returns a number that is higher, the worse an attack on the given wing matches `outcome`, and the more
    // of it has been shown before.
    static int CostOf(const AttackHighlight& attack, Wing wing, const Outcome& outcome,
                      const History& history);
    // Returns the name of a scene without the suffix "R".
    static std::string Unmirrored(std::string scene);
    // Returns the name of the scene with the shot, or of the first scene if the highlight has no shot.
    static std::string SceneOf(int highlight);

    std::map<std::tuple<game::HighlightActionType, game::HighlightActionResultType,
                        game::HighlightShootResultType, int>,
             std::vector<AttackHighlight>>
        attacks;
    std::set<int> pickups, penaltyAreaFouls;
    std::map<std::pair<int, int>, std::vector<int>> fouls, setPieces;
    std::map<int, std::vector<int>> deflectedShots;  // by type in m_match_misc_highlight_pickup
};

}  // namespace sample
