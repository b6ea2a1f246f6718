#pragma once
#include <cstddef>
#include <functional>
#include <random>
#include <set>
#include <vector>

#include "game/masterdata/match/TeamTacticDatabase.h"
#include "game/net/MatchRecords.h"
#include "sample/server/Highlights.h"
#include "sample/server/MatchReview.h"
#include "sample/server/MatchSide.h"

namespace sample {

// Rows of the grid.
constexpr int attackRow = 1, attackingMidfieldRow = 2, defensiveMidfieldRow = 4, defenceRow = 5;

// A footballer's state during a match: his position, abilities and statistics.
struct FootballerState {
    const MatchSide::Member* member = nullptr;
    PlayerResult* result = nullptr;
    int cell = 0;
    int power = 0;                            // his total power on the grid cell `cell`
    MatchSide::AbilityValues abilities = {};  // his abilities there, with the effect of the captain's skill
    FootballerStats stats;

    int Id() const { return member->id; }
    // His position on the grid. Row 1 is the attack.
    int Row() const { return cell / 10; }
    int Column() const { return cell % 10; }
    bool IsCentreBack() const {
        const bool isOnWing = Column() == Highlights::Left || Column() == Highlights::Right;
        return Row() == defenceRow && !isOnWing;
    }
};
using FootballerGroup = std::vector<FootballerState*>;

// The state of one side during a match: its footballers on the pitch and on the bench, and its current
// tactic.
class TeamState {
public:
    // Adds an empty result for each footballer to `results`, and updates them during the match.
    TeamState(const MatchSide& side, PlayerResults& results);
    TeamState(const TeamState&) = delete;

    const MatchSide& Side() const { return side; }
    const FootballerGroup& OutfieldPlayers() const { return outfieldPlayers; }  // only those on the pitch
    FootballerState* Keeper() const { return keeper; }
    std::vector<FootballerState>& AllFootballers() { return footballers; }
    // These functions return null if the footballer isn't on the pitch.
    FootballerState* FindOutfieldPlayer(int id) const;
    FootballerState* FindPerson(int person) const;

    int Tactic() const { return tactic.Id; }
    void SetTactic(int id);
    float Ability(const FootballerState& footballer, game::FootballerAbilityType type) const;
    float KeeperAbility(int cell) const;  // the goalkeeper's ability against a shot from this grid cell
    // Returns the side's strength in the battle for possession. Footballers in central areas of the pitch
    // count more.
    float PossessionStrength() const;
    // Return how many defenders and forwards are on the pitch. Defensive midfielders count as half a
    // defender, and attacking midfielders as half a forward.
    float DefenderCount() const { return CountInRows(defenceRow, defensiveMidfieldRow); }
    float ForwardCount() const { return CountInRows(attackRow, attackingMidfieldRow); }

    int SubstitutionsLeft() const { return substitutionsLeft; }
    // Returns the footballers on the bench who have the same role as `out`, or an empty list if the side
    // can't make any more substitutions.
    FootballerGroup Replacements(const FootballerState& out) const;
    FootballerState* ReserveKeeper() const;  // null if nobody can replace the goalkeeper
    void Substitute(FootballerState& out, FootballerState& in);
    void LeavePitch(FootballerState& footballer);  // takes a footballer off the pitch without replacing him
    // Brings on the substitute `in` as the new goalkeeper after the old one was sent off. The outfield player
    // `out` leaves the pitch, so the side has one footballer fewer.
    void ReplaceSentOffKeeper(FootballerState& in, FootballerState& out);

    int goals = 0, skills = 0;  // number of goals scored and skills used
    float form = 1;             // random factor for all abilities in this match

private:
    void Enter(FootballerState& footballer, int cell);  // puts a footballer on the pitch
    float CountInRows(int row, int halfRow) const;      // footballers in `halfRow` count half

    const MatchSide& side;
    // The captain's skill multiplies the abilities of all footballers by these factors.
    const MatchSide::AbilityValues captainFactors;
    std::vector<FootballerState> footballers;
    FootballerGroup outfieldPlayers, bench;
    FootballerState* keeper = nullptr;
    game::TeamTacticMaster tactic;
    int substitutionsLeft;
};

// Chooses a footballer at random, with a probability proportional to his weight. Returns null if all weights
// are 0.
template <class Weight>
FootballerState* ChooseFootballer(const FootballerGroup& footballers, std::mt19937& random,
                                  const Weight& weight) {
    std::vector<float> weights;
    float sum = 0;
    for (const FootballerState* footballer : footballers) {
        weights.push_back(weight(*footballer));
        sum += weights.back();
    }

    float remainingWeight = std::uniform_real_distribution<float>(0, sum)(random);
    FootballerState* chosen = nullptr;
    for (std::size_t i = 0; i < footballers.size(); i++) {
        if (weights[i] <= 0) continue;
        chosen = footballers[i];
        remainingWeight -= weights[i];
        if (remainingWeight < 0) break;
    }
    return chosen;
}

}  // namespace sample
