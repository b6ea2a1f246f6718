#pragma once
#include <optional>
#include <set>
#include <vector>

#include "game/masterdata/config/ConfigDatabase.h"
#include "sample/server/Highlights.h"
#include "sample/server/MatchPlay.h"
#include "sample/server/TeamState.h"

namespace sample {

// A footballer in a duel, with his strength and skill.
struct Duelist {
    FootballerState* footballer = nullptr;
    float basePower = 0, boostedPower = 0;  // strength without and with the effect of `skill`
    int skill = 0;                          // id of the skill that the footballer uses; 0: none
};

// The course of one attack, from the duel to the shot.
struct Attack {
    game::HighlightActionType action = {};
    game::HighlightActionResultType duel = {};
    game::HighlightShootResultType shot = {};
    Highlights::Wing wing = Highlights::Middle;
    Duelist attacker, defender;  // the opponents in the duel
    // The shooter, and the defender or goalkeeper who tries to stop him. Their `footballer` is null if the
    // attacker loses the ball before a shot.
    Duelist shooter, stopper;
    FootballerState* partner = nullptr;  // exchanges passes with the attacker
    FootballerState* starter = nullptr;  // plays the first pass of the attack

    bool IsGoal() const { return shot == game::HighlightShootResultType::Success; }
};

// Simulates a match turn by turn. In each turn, one side attacks. Side 0 is the home team, side 1 the away
// team.
class Match {
public:
    Match(const MatchSide& home, const MatchSide& away, const MatchOptions& options, std::mt19937& random)
        : options(options), random(random), sides{{home, match.home_players}, {away, match.away_players}} {
        match.home_match_team = home.LineUp();
        match.away_match_team = away.LineUp();
    }

    PlayedMatch Play();

private:
    int Pick(int from, int to) { return std::uniform_int_distribution(from, to)(random); }
    bool Chance(int percent) { return Pick(1, 100) <= percent; }
    template <class T>
    const T& PickOne(const std::vector<T>& list) {
        return list[Pick(0, static_cast<int>(list.size()) - 1)];
    }

    float RandomInRange(const std::string& range);
    void ScheduleTurns();
    void PlayHalf();
    void PlayTurn();
    int ChooseAttackingSide();

    // Forces (true) or prevents (false) a goal in a turn. Empty: the simulation decides.
    using Goal = std::optional<bool>;
    std::optional<MatchEvent> TakeRequestedEvent(int randomNumber, Goal& goal);
    // Simulate one turn in which `side` attacks. Return false if the event, such as a foul or a special
    // skill, is impossible in this turn.
    bool PlayEvent(MatchEvent event, int side, Goal goal);
    void PlayAttack(int side, Goal goal);
    bool PlaySpecialSkill(int side, bool isAttack, bool isBond);
    bool PlayFoul(int side, MatchEvent event, Goal goal);
    bool PlayCorner(int side, Goal goal);
    void PlaySetPiece(game::UserGameAccidentPhase& phase, int side, Highlights::SetPiece type,
                      FootballerState& shooter, Goal goal);
    void PlayDecidingAttack();

    Attack SimulateAttack(int side, float boost);
    FootballerState* ChooseAttacker(const TeamState& own, int column, game::FootballerAbilityType type,
                                    const FootballerGroup& excluded);
    FootballerState* ChooseDefender(const TeamState& other, int column, game::FootballerAbilityType type,
                                    const FootballerGroup& excluded);
    Duelist MakeDuelist(const TeamState& own, FootballerState* footballer, game::FootballerAbilityType type,
                        float boost, bool mayUseSkill = true);
    Duelist MakeKeeper(const TeamState& own, int cell, float boost, bool mayUseSkill);
    float RandomForm() { return std::uniform_real_distribution<float>(worstForm, bestForm)(random); }
    void Show(const Attack& attack, int side);
    void AssignFootballers(game::MatchApiReceiveData::UserGameScene& scene, const Attack& attack,
                           const Highlights::Attack& highlight, int side);
    void Rate(const Attack& attack, int side);
    void Score(int side, FootballerState& scorer);
    int PickupWithCommentary(const Highlights::Attack& highlight, int side) const;

    void SchedulePlans();
    void FollowPlans(int side);
    float SubstitutionWeight(const FootballerState& footballer) const;
    FootballerState& ChooseReplacement(const TeamState& own, const FootballerState& out);
    void Substitute(int side, FootballerState& out, FootballerState& in);
    void ChangeTactic(int side, int tactic);

    void FinishHalf();
    void Rate();
    MatchReview Review(int side);

    PlayedMatch match;
    const MatchOptions& options;
    std::vector<MatchEvent> scoringEvents, otherEvents;
    bool isChangeRequested = false, isTacticRequested = false;
    struct Plan {  // turns in which a side can make substitutions or change its tactics
        int firstChange = 0, secondChange = 0, lastChange = 0, firstTactic = 0, lastTactic = 0;
    } plans[2];
    std::mt19937& random;
    TeamState sides[2];  // home, away
    int half = 1, turn = 0;
    std::vector<int> turns[2];  // for each half, the numbers (from 1) of the turns with highlights
    int turnsLeft = 0;          // number of turns with highlights that are still to be played
    // Number of goals that each side must still score. Empty if the result isn't predetermined.
    std::optional<int> goalsLeft[2];
    Highlights::History shownHighlights;
    std::set<int> usedSpecialSkills;
    bool allowsHeader = false;  // true if the current attack can end with a header
    float homePossession = 0.5f;
    float worstForm = game::ConfigDatabase::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MIN"),
          bestForm = game::ConfigDatabase::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MAX");
};

}  // namespace sample
