#pragma once
#include <functional>
#include <random>
#include <set>
#include <vector>

#include "game/masterdata/match/FormationDatabase.h"
#include "game/masterdata/match/TeamTacticDatabase.h"
#include "game/net/MatchRecords.h"
#include "sample/server/MatchReview.h"
#include "sample/server/MatchSide.h"

namespace sample {

// One footballer of a side during a match.
struct FootballerState {
    const MatchSide::Member* member = nullptr;
    game::MatchApiReceiveData::UserFootballeGameResult* result = nullptr;
    int cell = 0;
    MatchSide::Values values = {};  // abilities at that cell
    FootballerStats stats;

    int Id() const { return member->id; }
};
using FootballerGroup = std::vector<FootballerState*>;

// One side during a match: the footballers on the pitch and on the bench, and the effect of the current
// tactic.
class TeamState {
public:
    using Results = game::List<game::MatchApiReceiveData::UserFootballeGameResult>;

    TeamState(const MatchSide& side, Results& results);
    TeamState(const TeamState&) = delete;

    const MatchSide& Side() const { return side; }
    const FootballerGroup& Field() const { return field; }  // without the goalkeeper
    FootballerState* Keeper() const { return keeper; }
    std::vector<FootballerState>& AllFootballers() { return footballers; }
    FootballerState* Find(int id) const;  // on the pitch, except the goalkeeper
    FootballerState* FindPerson(int person) const;

    int Tactic() const { return tactic.Id; }
    void SetTactic(int id);
    float Ability(const FootballerState& footballer, game::FootballerAbilityType type) const;
    float KeeperAbility(int cell) const;  // against a shot from that cell
    // Strength in the fight for possession. Abilities count more on cells where most of the play takes place.
    float Control() const;
    game::FormationMaster Formation() const;

    // Substitutions.
    int ChangesLeft() const { return changesLeft; }
    // Returns the substitutes for the same role, or none if no substitutions are left.
    FootballerGroup Replacements(const FootballerState& out) const;
    FootballerState* ReserveKeeper() const;
    void Change(FootballerState& out, FootballerState& in);
    void LeaveField(FootballerState& footballer);  // sent off
    // Replaces a goalkeeper who was sent off. `forWhom` leaves the pitch instead.
    void ChangeKeeper(FootballerState& in, FootballerState& forWhom);

    int goals = 0, skills = 0;
    float form = 1;  // the team's form on the day, as a factor

private:
    void Enter(FootballerState& footballer, int cell);

    const MatchSide& side;
    const MatchSide::Values captainFactors;  // ability factors from the captain's skill
    std::vector<FootballerState> footballers;
    FootballerGroup field, bench;
    FootballerState* keeper = nullptr;
    game::TeamTacticMaster tactic;
    int changesLeft;
};

// Chooses a footballer at random, with a probability proportional to his weight, which may be 0.
template <class Weight>
FootballerState* ChooseFootballer(const FootballerGroup& footballers, std::mt19937& random,
                                  const Weight& weight) {
    float sum = 0;
    for (FootballerState* footballer : footballers) sum += weight(*footballer);
    float rest = std::uniform_real_distribution<float>(0, sum)(random);
    FootballerState* last = nullptr;
    for (FootballerState* footballer : footballers) {
        float own = weight(*footballer);
        if (own <= 0) continue;
        last = footballer;
        if ((rest -= own) < 0) break;
    }
    return last;
}

}  // namespace sample
