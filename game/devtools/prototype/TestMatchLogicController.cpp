#include "game/devtools/prototype/TestMatchLogicController.h"

#include "game/devtools/prototype/TestMatchLog.h"
#include "game/masterdata/config/ConfigDatabase.h"

namespace game {

using Config = ConfigDatabase;

void TestMatchLogicController::OnStart(bool isUserInfo, bool useAbilitiesOfRows) {
    constants.Initialize();
    lineUps.Load("TestMasterData/alpha1_footballers");
    TestStartGridRatioDatas weights;
    weights.Initialize();
    grid.Initialize(weights.WeightDatas);
    if (isUserInfo)
        FootballerManagaer.UserInitialize(lineUps.All());
    else
        FootballerManagaer.Initialize(lineUps.All(), useAbilitiesOfRows);
}

void TestMatchLogicController::Initialize() {
    State = MatchState::TRUN_DECISION;
    IsFirstHalf = true;
    MyScore = 0;
    VsScore = 0;
    TurnNum = 0;
    MatchFirstHalfResponse.clear();
    MatchSecondHalfResponse.clear();

    TestMatchLog::OutputLog();
    TestMatchLog::CreateLogFile();
}

void TestMatchLogicController::Start(bool isHome) {
    if (IsHome != isHome) Initialize();  // the home team can't change during a match

    const bool isWithinHalf = TurnNum > 0;
    if (isWithinHalf) {
        State = MatchState::TRUN_PREPARATION;
    } else if (IsFirstHalf) {
        Initialize();
        IsHome = isHome;
        IsSkip = false;
    } else {
        State = MatchState::TRUN_DECISION;
    }
}

void TestMatchLogicController::PlayWholeMatch(bool isHome) {
    Initialize();
    IsHome = isHome;
    IsSkip = true;
}

// Advances the simulation by one step or, if the match is skipped, by up to `maxSteps`.
void TestMatchLogicController::Update() {
    constexpr int maxSteps = 101;
    const int steps = IsSkip ? maxSteps : 1;
    for (int i = 0; i < steps && State != MatchState::MATCH_END; ++i) StateUpdate();
}

void TestMatchLogicController::StateUpdate() {
    switch (State) {
        case MatchState::TRUN_DECISION:
            if (IsFirstHalf)
                TestMatchLog::Append("---------- 試合開始　----------\n",
                                     IsHome ? "My team home" : "My team away");
            HalfHighilighNumDecision();
            TrunOrderDecision();
            State = MatchState::TRUN_PREPARATION;
            return;
        case MatchState::TRUN_PREPARATION:
            if (!TurnOrders.empty()) PrepareTurn();
            State = MatchState::TURN_START;
            return;
        case MatchState::TURN_START:
            PlayTurn();
            return;
        case MatchState::NONE:
        case MatchState::MATCH_END:
            return;
    }
}

void TestMatchLogicController::HalfHighilighNumDecision() {
    HalfHighilightNum = random.Int(Config::GetConfigKeyInt("MATCH_HIGHLIGHT_NUM_MIN"),
                                   Config::GetConfigKeyInt("MATCH_HIGHLIGHT_NUM_MAX"));
    TestMatchLog::Append("---------- ハイライト再生数  = ", HalfHighilightNum);
}

// Decides which team attacks in each turn of the half. The number of home turns depends on the strength of
// the home team, and their order is random.
void TestMatchLogicController::TrunOrderDecision() {
    TestMatchLog::Append("---------- ターン割り振り決定 ----------");
    TurnOrders.clear();
    const int homeTotal = constants.GetTurnNum(FootballerManagaer.GetDominationRate(IsHome));
    const int total =
        static_cast<int>(constants.GetValue(IsFirstHalf ? "first_half_turn_num" : "second_half_turn_num"));
    const int awayTotal = total - homeTotal;
    TestMatchLog::Append("Home Turn :", homeTotal, " Away Turn :", awayTotal);

    std::string orderText = "---------- ターン順序 ----------\n";
    int homeCount = 0, awayCount = 0;  // number of turns added so far
    for (int i = 0; i < total; ++i) {
        const bool isHomeTurn = (random.Coin() && homeCount < homeTotal) || awayCount >= awayTotal;
        TurnOrders.push_back(std::make_shared<MatchTurnData>(isHomeTurn));
        int& count = isHomeTurn ? homeCount : awayCount;
        ++count;
        orderText += Join(isHomeTurn ? "home" : "away", count, "\n");
    }
    TestMatchLog::Append(orderText);
    TestMatchLog::OutputLog();
}

// Places the footballers on the pitch, and chooses those who take part in the turn.
void TestMatchLogicController::PrepareTurn() {
    // In this simulation, HomeTurn marks the turns of the player's team, even if it plays away.
    IsMyTeamTurn = Turn().HomeTurn;
    const char* half = IsFirstHalf ? "First Half" : "Second Half";
    const std::string turn = Join(IsMyTeamTurn ? "My Turn" : "Vs Turn", TurnNum + 1);
    TestMatchLog::Append("---------- ", half, " ", turn, " ----------");
    TurnText = Join(half, "\n ", turn);

    grid.GridClear();
    for (const auto& footballer : FootballerManagaer.FootballerControllers) footballer->BeginTurn();
    TestMatchLog::Append("---------- 選手配置 ---------- ");
    for (const auto& footballer : FootballerManagaer.FootballerControllers)
        if (!footballer->IsGoalKeerper) grid.Place(*footballer);

    StartFootballerDecision();
    TestMatchLog::Append("---------- ターン参加選手決定 ----------");
    SelectAttackAndDefense();
    TestMatchLog::Append(" 攻撃人数 =  ", OffenseList.size());
}

// Plays the current turn. If this was the last turn of the half, or if there are no turns, ends the half.
void TestMatchLogicController::PlayTurn() {
    if (!TurnOrders.empty()) {
        const bool isSuccess = IsAttackJuge();
        Turn().ActionResult =
            isSuccess ? HighlightActionResultType::Success : HighlightActionResultType::Failure;
        TestMatchLog::Append(isSuccess ? "Attack Success " : "Attack miss ");
        if (isSuccess) ShootJuge();
        TrunHighilightJuge();
        TurnNum = (TurnNum + 1) % static_cast<int>(TurnOrders.size());
    }

    State = MatchState::TRUN_PREPARATION;
    if (TurnNum == 0) EndHalf();
    TestMatchLog::OutputLog();
    // Unless the match is skipped, the next turn begins with the next call to Start.
    if (!IsSkip && State != MatchState::MATCH_END) State = MatchState::NONE;
}

void TestMatchLogicController::EndHalf() {
    TestMatchLog::Append(IsFirstHalf ? "first half end " : "match end ");
    PalybackHighilightDecision();
    if (IsFirstHalf) HalfHighilighNumDecision();
    State = IsFirstHalf ? MatchState::TRUN_DECISION : MatchState::MATCH_END;
    IsFirstHalf = !IsFirstHalf;
}

}  // namespace game
