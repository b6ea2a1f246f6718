#pragma once
#include "game/devtools/prototype/TestGridManager.h"
#include "game/match/session/MatchTurnData.h"

namespace game {

// A whole match on the device, without a server: decides turn by turn who attacks, who duels with whom and
// who scores, and which turns would be shown. It plays a step at a time, or all at once.
class TestMatchLogicController {
public:
    enum class MatchState { NONE, TRUN_DECISION, TRUN_PREPARATION, TURN_START, MATCH_END };
    using Footballer = TestFootballerController*;
    using Turns = std::vector<std::shared_ptr<MatchTurnData>>;

    explicit TestMatchLogicController(TestRandom random = TestRandom()) : random(std::move(random)) {}

    // Reads the tables and makes the footballers: those of the tables, or of the squads that were loaded
    // last.
    void OnStart(bool isUserInfo, bool useAbilitiesOfRows = false);
    void Initialize();          // a new match
    void Start(bool isHome);    // the next turn, or the next half, or a match in steps
    void AllSkip(bool isHome);  // a match at once
    void Update();              // once a frame

    MatchState State = MatchState::NONE;
    bool IsHome = true, IsFirstHalf = true, IsSkip = false, IsMyTeamTurn = false;
    int TurnNum = 0;
    int MyScore = 0, VsScore = 0;
    std::string TurnText;                                   // names the turn that was played last
    Turns TurnOrders;                                       // of the half that runs
    Turns MatchFirstHalfResponse, MatchSecondHalfResponse;  // what would be shown

    const TestFootballerManager& Footballers() const { return FootballerManagaer; }
    const TestGridManager& Grid() const { return grid; }

private:
    void StateUpdate();
    void TrunOrderDecision();
    void HalfHighilighNumDecision();
    void PrepareTurn();
    void PlayTurn();

    // Who takes part.
    void StartFootballerDecision();
    void SelectAttackAndDefense();
    Footballer AnyOf(const std::function<bool(const TestFootballerController&)>& isMeant) const;

    // What comes of it.
    bool IsAttackJuge();
    bool HasAttackInitiative() const;
    bool PlayDuel(Footballer attacker, Footballer defender, bool isAttackersChoice);
    bool SkillOccurrence(TestFootballerController& footballer, int id, int& usedID, int& usedLevel);
    void KeyFootballerDecision(bool isAttack);
    void ShootJuge();
    int WeighShooters() const;
    const TestFootballerController& DrawShooter(int total) const;

    // What is shown of it.
    void TrunHighilightJuge();
    void PalybackHighilightDecision();
    void MatchResponseLog() const;

    MatchTurnData& Turn() { return *TurnOrders[static_cast<std::size_t>(TurnNum)]; }

    TestRandom random;
    TestMatchLogicConstansDatas constants;
    CsvLoader<TestFootballersData> rows;
    TestFootballerManager FootballerManagaer;
    TestGridManager grid{random};

    std::vector<Footballer> OffenseList, DefenceList;  // one of each a phase
    std::vector<std::unique_ptr<TestFootballerController>> dummies;
    Footballer OffenseKeyFootballer = nullptr, DefenceKeyFootballer = nullptr;
    bool usesOffenseSkill = false, usesDefenceSkill = false;
    int HalfHighilightNum = 0;
};

}  // namespace game
