#pragma once
#include "game/devtools/prototype/TestGridManager.h"
#include "game/match/session/MatchTurnData.h"

namespace game {

// Simulates a complete match on the device, without a server. A match consists of turns, in which one of the
// teams attacks. For each turn, the simulation determines the attackers, the duels and the shot at goal.
// After each half, it selects the turns that a real match would display as highlights.
class TestMatchLogicController {
public:
    enum class MatchState { NONE, TRUN_DECISION, TRUN_PREPARATION, TURN_START, MATCH_END };
    using Footballer = TestFootballerController*;
    using Turns = std::vector<std::shared_ptr<MatchTurnData>>;

    explicit TestMatchLogicController(TestRandom random = TestRandom()) : random(std::move(random)) {}

    // Creates the footballers of both teams. If `isUserInfo` is true, they come from the squads in
    // TeamManager. Otherwise, they come from the line-up table, which also determines their abilities if
    // `useAbilitiesOfRows` is true.
    void OnStart(bool isUserInfo, bool useAbilitiesOfRows = false);
    void Initialize();  // resets everything for a new match
    // Plays the next turn. Starts the next half or a new match if necessary. `isHome` is true if the player's
    // team plays at home.
    void Start(bool isHome);
    void PlayWholeMatch(bool isHome);  // plays a whole match without pausing between turns
    void Update();                     // call once per frame

    MatchState State = MatchState::NONE;
    bool IsHome = true, IsFirstHalf = true, IsSkip = false, IsMyTeamTurn = false;
    int TurnNum = 0;
    int MyScore = 0, VsScore = 0;
    std::string TurnText;  // on-screen label of the current turn
    Turns TurnOrders;      // all turns of the current half, in order
    // The turns of each half that are shown as highlights.
    Turns MatchFirstHalfResponse, MatchSecondHalfResponse;

    const TestFootballerManager& Footballers() const { return FootballerManagaer; }
    const TestGridManager& Grid() const { return grid; }

private:
    void StateUpdate();
    void TrunOrderDecision();         // decides which team attacks in each turn of the half
    void HalfHighilighNumDecision();  // decides at random how many highlights the half will have
    void PrepareTurn();
    void PlayTurn();
    void EndHalf();

    // Functions that choose the footballers who take part in a turn
    void StartFootballerDecision();  // chooses the first attacker
    std::vector<Footballer> AttackersByWeight() const;
    Footballer PickStartFootballer(const std::vector<Footballer>& attackers) const;
    void SelectAttackAndDefense();
    Footballer FindFirstDefender(const TestFootballerController& attacker);
    Footballer FindDefender(const TestFootballerController& attacker);
    Footballer FindAttacker(int phase, const TestFootballerController& first, int row);
    bool IsAhead(const TestFootballerController& footballer, int row) const;
    void AddPhase(Footballer attacker, Footballer defender);
    Footballer PickRandomFootballer(
        const std::function<bool(const TestFootballerController&)>& condition) const;

    // Functions that determine the result of a turn
    bool IsAttackJuge();
    void ReplaceMissingDefenders();
    bool HasAttackInitiative() const;
    bool PlayDuel(Footballer attacker, Footballer defender, bool isAttackersChoice);
    void UseSkills(TestFootballerController& attacker, TestFootballerController& defender, bool isPass);
    bool SkillOccurrence(TestFootballerController& footballer, int id, int& usedID, int& usedLevel);
    void KeyFootballerDecision(bool isAttack);  // chooses the duel that the highlight shows
    void ShootJuge();                           // simulates the shot at goal
    void AssignShooterWeights() const;
    const TestFootballerController& PickShooter() const;

    void TrunHighilightJuge();          // chooses the highlight that shows the current turn
    void PalybackHighilightDecision();  // chooses the turns whose highlights are played back
    void MatchResponseLog() const;

    MatchTurnData& Turn() { return *TurnOrders[static_cast<std::size_t>(TurnNum)]; }

    TestRandom random;
    TestMatchLogicConstansDatas constants;
    CsvLoader<TestFootballersData> lineUps;  // the footballers of both teams
    TestFootballerManager FootballerManagaer;
    TestGridManager grid{random};

    // The participants of the current turn: one attacker and one defender for each phase.
    std::vector<Footballer> OffenseList, DefenceList;
    std::vector<std::unique_ptr<TestFootballerController>> dummies;  // stand-ins for missing defenders
    Footballer OffenseKeyFootballer = nullptr, DefenceKeyFootballer = nullptr;
    bool usesOffenseSkill = false, usesDefenceSkill = false;
    int HalfHighilightNum = 0;  // desired number of highlights in the current half
};

}  // namespace game
