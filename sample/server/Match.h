#pragma once
#include <optional>
#include <set>
#include <utility>
#include <vector>

#include "game/masterdata/config/ConfigDatabase.h"
#include "sample/server/Highlights.h"
#include "sample/server/MatchPlay.h"
#include "sample/server/TeamState.h"

namespace sample {

// A footballer in a duel, with his strength and skill.
struct Duelist {
    FootballerState* footballer = nullptr;
    float ability = 0;                      // the ability that the duel requires
    float form = 1;                         // random factor for the ability in this duel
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
    // Returns true if the duel is the shot itself, not a dribble or a pass before it.
    bool StartsWithShot() const {
        return action == game::HighlightActionType::Sho_Blk || action == game::HighlightActionType::Sho_Gk;
    }
};

constexpr int middleOfGoal = 13;  // the grid cell in front of the goal

// If a simulated attack doesn't have the required result, it is repeated with this new boost for the
// attackers, which is slightly higher if they must score, and slightly lower if they must not.
constexpr float AdjustBoost(float boost, bool mustScore) { return boost * (mustScore ? 1.01f : 1 / 1.01f); }

// Simulates a match turn by turn. In each turn, one side attacks. Side 0 is the home team, side 1 the away
// team. In all functions that simulate an attack, `side` is the attacking side.
class Match {
public:
    Match(const MatchSide& home, const MatchSide& away, const MatchOptions& options, std::mt19937& random)
        : options(options), random(random), teams{{home, match.home_players}, {away, match.away_players}} {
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
    float RandomForm() { return std::uniform_real_distribution<float>(worstForm, bestForm)(random); }
    float RandomInRange(const std::string& range);

    int Lead(int side) const { return teams[side].goals - teams[1 - side].goals; }
    // Returns how many goals must still be scored if the result is predetermined, otherwise 0.
    int RemainingGoals() const { return goalsLeft[0].value_or(0) + goalsLeft[1].value_or(0); }

    void ApplyOverrides();
    void ScheduleTurns();
    void PlayHalf();
    void PlayTurn();
    void UpdatePossession();
    int ChooseAttackingSide();

    // In the following functions, `mustScore` forces (true) or prevents (false) a goal for the attacking
    // side. If it is empty, the simulation decides.
    std::optional<MatchEvent> TakeRequestedEvent(int randomNumber, std::optional<bool> mustScore);
    // Simulate one turn. Return false if the event, such as a foul or a special skill, is impossible in this
    // turn. PlayRequestedEvent and PlayRandomEvent also return false if no event happens.
    bool PlayRequestedEvent(int randomNumber, int side, std::optional<bool> mustScore);
    bool PlayEvent(MatchEvent event, int side, std::optional<bool> mustScore);
    bool PlayRandomEvent(int side, std::optional<bool> mustScore);
    void PlayAttack(int side, std::optional<bool> mustScore);
    enum class SkillType { Attacking, Defensive };
    bool PlaySpecialSkill(int side, SkillType type, bool isBond);
    bool PlayFoul(int side, MatchEvent event, std::optional<bool> mustScore);
    FootballerState& ChooseCornerShooter(const TeamState& team);
    bool PlayCorner(int side, std::optional<bool> mustScore);
    void PlaySetPiece(game::UserGameAccidentPhase& scene, int side, Highlights::SetPiece type,
                      FootballerState& shooter, std::optional<bool> mustScore);
    void PlayDecidingAttack();
    std::shared_ptr<game::UserGameFinalizePhase> MakeDecidingScene(int side, FootballerState& shooter);

    Highlights::Wing ChooseWing();
    game::HighlightActionType ChooseAction();
    // `boost` is a factor for the strength of the attackers. The strength of the defenders is divided by it.
    Attack SimulateAttack(int side, float boost);
    void SimulateShot(Attack& attack, int side, float boost);
    Duelist MakeKeeperAgainst(const Duelist& shooter, int side, float boost);
    FootballerState* ChooseAttacker(const TeamState& team, int column, game::FootballerAbilityType type,
                                    const FootballerGroup& excluded);
    FootballerState* ChooseDefender(const TeamState& team, int column, game::FootballerAbilityType type,
                                    const FootballerGroup& excluded);
    Duelist MakeDuelist(const TeamState& team, FootballerState* footballer, game::FootballerAbilityType type,
                        float factor, bool mayUseSkill = true);
    Duelist MakeKeeper(const TeamState& team, int cell, float factor, bool mayUseSkill);

    // Creates the record of an event in the current turn. `records` are the earlier events of the same type.
    template <class Record>
    std::shared_ptr<Record> MakeRecord(const game::List<Record>& records, int side) const {
        auto record = std::make_shared<Record>();
        record->id = static_cast<int>(records.size()) + 1;
        record->match_id = options.id;
        record->game_progress = half;
        record->turn = turn;
        record->is_home = side == 0;
        return record;
    }
    const Highlights::AttackHighlight& ChooseHighlight(const Attack& attack, int side);
    void AddAttackScene(const Attack& attack, int side);
    void AssignFootballers(game::MatchApiReceiveData::UserGameScene& scene, const Attack& attack,
                           const Highlights::AttackHighlight& highlight, int side);
    void AddSpecialScene(int side, int performingSide, int skillId, const FootballerGroup& performers);
    int PickupWithCommentary(const Highlights::AttackHighlight& highlight, int side) const;
    void AddUsedSkills(const Attack& attack, int side);
    void RateFootballers(const Attack& attack, int side);
    void AddGoal(int side, FootballerState& scorer);

    enum Card { NoCard = 0, YellowCard = 1, RedCard = 2 };
    FootballerState* ChooseFouler(const TeamState& team, MatchEvent event);
    FootballerState* ChooseFouledFootballer(const TeamState& team, bool isInjured);
    Card ChooseCard(MatchEvent event, const FootballerState& fouler);
    FootballerState& ChooseSetPieceTaker(const TeamState& team, bool isPenalty, FootballerState& fouled);
    int ChooseFoulHighlight(bool isInjured, int card, bool isPenalty);
    static void AddFoulToStatistics(FootballerState& fouler, Card card);
    void SendOff(TeamState& team, FootballerState& footballer, game::UserGameAccidentPhase& scene);

    // Substitutions and changes of tactics. Here, `side` is the side that makes them.
    void SchedulePlans();
    void FollowTacticsPlan(int side);
    void FollowSubstitutionPlan(int side);
    std::optional<int> DueSubstitution(int side) const;
    float SubstitutionWeight(const FootballerState& footballer) const;
    FootballerState* ChooseFootballerToReplace(const TeamState& team, game::FootballerPositionType role);
    FootballerState& ChooseReplacement(const TeamState& team, const FootballerState& out);
    void Substitute(int side, FootballerState& out, FootballerState& in);
    void ChangeTactic(int side, int tactic);

    void FinishHalf();
    void FinishRatings();
    void ChooseManOfTheMatch();
    MatchReview WriteReviewFor(int side);

    PlayedMatch match;
    const MatchOptions& options;
    // Events that a developer command has requested. `goalEvents` can lead to a goal.
    std::vector<MatchEvent> goalEvents, otherEvents;
    bool isSubstitutionRequested = false, isTacticChangeRequested = false;
    struct Plan {  // turns in which a side can make substitutions or change its tactics
        int firstSubstitution = 0, secondSubstitution = 0, lastSubstitution = 0;
        int firstTacticChange = 0, lastTacticChange = 0;
    } plans[2];
    std::mt19937& random;
    TeamState teams[2];  // home, away
    int half = 1;        // 3 during the additional attack that decides a tied cup match
    int turn = 0;
    std::vector<int> highlightTurns[2];  // for each half, the numbers (from 1) of the turns with highlights
    int turnsLeft = 0;                   // number of turns with highlights that are still to be played
    // Number of goals that each side must still score. Empty if the result isn't predetermined.
    std::optional<int> goalsLeft[2];
    Highlights::History shownHighlights;
    std::set<std::pair<int, int>> usedSpecialSkills;  // side and id of the skill
    bool allowsHeader = false;                        // true if the current attack can end with a header
    float homePossession = 0.5f;
    float worstForm = game::ConfigDatabase::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MIN"),
          bestForm = game::ConfigDatabase::GetConfigKeyFloat("MATCH_PARAMETER_RANDAM_MAX");
};

}  // namespace sample
