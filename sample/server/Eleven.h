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
struct Man {
    const MatchSide::Member* member = nullptr;
    game::MatchApiReceiveData::UserFootballeGameResult* result = nullptr;
    int cell = 0;
    MatchSide::Values values = {};  // of his abilities there
    MatchNotes notes;

    int Id() const { return member->id; }
};
using People = std::vector<Man*>;

// One side during a match: who is on the pitch, and what the tactic makes of them.
class Eleven {
public:
    using Results = game::List<game::MatchApiReceiveData::UserFootballeGameResult>;

    Eleven(const MatchSide& side, Results& results);
    Eleven(const Eleven&) = delete;

    const MatchSide& Side() const { return side; }
    const People& Field() const { return field; }  // without the keeper
    Man* Keeper() const { return keeper; }
    std::vector<Man>& Everybody() { return men; }
    Man* Find(int id) const;  // on the pitch, without the keeper
    Man* FindPerson(int person) const;

    int Tactic() const { return tactic.Id; }
    void SetTactic(int id);
    float Ability(const Man& man, game::FootballerAbilityType type) const;
    float KeeperAbility(int cell) const;  // against a shot from there
    // Who has the game in hand: abilities count most where the play is most of the time.
    float Control() const;
    game::FormationMaster Formation() const;

    // Substitutions.
    int ChangesLeft() const { return changesLeft; }
    People Replacements(const Man& out) const;  // like for like, as long as there are changes left
    Man* ReserveKeeper() const;
    void Change(Man& out, Man& in);
    void Leave(Man& man);                      // sent off
    void ChangeKeeper(Man& in, Man& forWhom);  // after the keeper was sent off

    int goals = 0, skills = 0;
    float form = 1;  // of them all on that day

private:
    void Enter(Man& man, int cell);

    const MatchSide& side;
    const MatchSide::Values lift;  // by the captain
    std::vector<Man> men;
    People field, bench;
    Man* keeper = nullptr;
    game::TeamTacticMaster tactic;
    int changesLeft;
};

// One of them, by weight; those with a weight of 0 never.
template <class Weight>
Man* DrawMan(const People& men, std::mt19937& random, const Weight& weight) {
    float sum = 0;
    for (Man* man : men) sum += weight(*man);
    float rest = std::uniform_real_distribution<float>(0, sum)(random);
    Man* last = nullptr;
    for (Man* man : men) {
        float own = weight(*man);
        if (own <= 0) continue;
        last = man;
        if ((rest -= own) < 0) break;
    }
    return last;
}

}  // namespace sample
