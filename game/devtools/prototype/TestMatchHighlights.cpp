// The part of TestMatchLogicController that selects the highlights.
#include <algorithm>

#include "game/devtools/prototype/TestMatchLog.h"
#include "game/devtools/prototype/TestMatchLogicController.h"
#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/match/MatchHighlightPickupDatabase.h"

namespace game {
namespace {

std::string LogString(const MatchTurnData& turn) {
    return Join("Turn ", turn.TurnNum, "\nHighlightID", turn.HighlightID, "\n種別情報",
                EnumName(turn.ShootResult), ",", EnumName(turn.ActionResult), ",", EnumName(turn.ActionType),
                "\n攻撃側情報 ", turn.OffenseFootballerID, ",", turn.OffenseBaseParameter, ",",
                turn.OffenseBuffParameter, "\n攻撃側情報(skill) ", turn.OffenseSkillID, ",",
                turn.OffenseSkillLevel, "\n防御情報 ", turn.DefenseFootballerID, ",",
                turn.DefenseBaseParameter, ",", turn.DefenseBuffParameter, "\n防御側情報(skill) ",
                turn.DefenseSkillID, ",", turn.DefenseSkillLevel, "\n自チームターン ",
                turn.HomeTurn ? "True" : "False", "\n条件チェック時に優先度値 ", turn.Priority, "\n");
}

// Returns the cell under which the master table lists the highlights for a cell of the pitch. Some cells
// share their highlights with another one.
int HighlightCell(int cell, bool isShot) {
    auto config = [](const char* key) { return ConfigDatabase::GetConfigKeyInt(key); };
    const int min = config("MATCH_GRID_CHANGE_RANGE_MIN");
    const int max = config("MATCH_GRID_CHANGE_RANGE_MAX");
    if (cell > min) cell += config("MATCH_GRID_CHANGE_VALUE") - (cell > max ? max : min);
    if (!isShot && cell == config("MATCH_SHOOT_GRID")) return config("MATCH_SHOOT_CHANGE_GRID");
    return cell;
}

bool IsGoal(const std::shared_ptr<MatchTurnData>& turn) {
    return turn->ShootResult == HighlightShootResultType::Success;
}

// Sets the priority values of a half's turns. The turns with the lowest values become highlights first:
// goals, then turns with a skill, successful attacks, and failed attacks. Among goals and among turns with a
// skill, the earlier ones come first; among the others, the later ones.
void AssignPriorities(const TestMatchLogicController::Turns& turns) {
    int nextGoal = 100, nextSkill = 200, nextSuccess = 300, nextFailure = 400;
    for (const auto& turn : turns) {
        const bool usesSkill = turn->OffenseSkillID > 0 && turn->OffenseSkillLevel > 0;
        if (IsGoal(turn)) {
            turn->Priority = nextGoal;
            ++nextGoal;
        } else if (usesSkill) {
            turn->Priority = nextSkill;
            ++nextSkill;
        } else if (turn->ActionResult == HighlightActionResultType::Success) {
            turn->Priority = nextSuccess;
            --nextSuccess;
        } else {
            turn->Priority = nextFailure;
            --nextFailure;
        }
    }
}

// Returns the turns with the lowest priority values. If there are more goals than `wantedCount`, returns all
// goals.
TestMatchLogicController::Turns ChooseHighlights(TestMatchLogicController::Turns turns, int wantedCount) {
    std::ranges::stable_sort(turns, {}, [](const auto& turn) { return turn->Priority; });
    const auto goalCount = static_cast<std::size_t>(std::ranges::count_if(turns, IsGoal));
    const std::size_t count = std::max(static_cast<std::size_t>(wantedCount), goalCount);
    turns.resize(std::min(count, turns.size()));
    return turns;
}

}  // namespace

// Chooses the highlight that shows the current turn: the one for this action, its result, and the cell where
// it took place.
void TestMatchLogicController::TrunHighilightJuge() {
    if (!OffenseKeyFootballer || !OffenseKeyFootballer->GridObject) return;

    MatchTurnData& turn = Turn();
    const auto& attacker = *OffenseKeyFootballer;
    const bool isShot = turn.ShootResult != HighlightShootResultType::None;
    const bool hasFailed = turn.ActionResult == HighlightActionResultType::Failure;
    const auto shootResult = hasFailed || !isShot ? HighlightShootResultType::Failure : turn.ShootResult;

    const int action = static_cast<int>(attacker.OffenseActionType);
    const int result = static_cast<int>(turn.ActionResult);
    const int shot = static_cast<int>(shootResult);
    const int cell = HighlightCell(attacker.GridObject->ID, isShot);
    const auto row = MatchHighlightPickupDatabase::GetData(action, result, shot, cell);
    if (!row) Debug::LogError("ハイライトなし :", TurnNum, ":", action, ":", result, ":", shot, ":", cell);

    turn.HighlightID = row ? row->HighlightId : 0;
    turn.OffenseSkillLevel = attacker.UseSkillLevel;
    turn.OffenseSkillID = attacker.UseSkillID;
}

// Selects the highlights of a half, and adds them to MatchFirstHalfResponse or MatchSecondHalfResponse.
void TestMatchLogicController::PalybackHighilightDecision() {
    AssignPriorities(TurnOrders);
    TestMatchLog::Append("---------ハイライト再生回数", HalfHighilightNum);
    const Turns highlights = ChooseHighlights(TurnOrders, HalfHighilightNum);

    // The highlights are played in the order of the turns, not of their priorities.
    Turns& response = IsFirstHalf ? MatchFirstHalfResponse : MatchSecondHalfResponse;
    const int firstTurnNumber = IsFirstHalf ? 1 : 11;  // the turns of both halves are numbered consecutively
    for (std::size_t i = 0; i < TurnOrders.size(); ++i) {
        const auto& turn = TurnOrders[i];
        const bool isHighlight = std::ranges::find(highlights, turn) != highlights.end();
        if (!isHighlight) continue;
        turn->TurnNum = firstTurnNumber + static_cast<int>(i);
        response.push_back(turn);
        TestMatchLog::Append(turn->TurnNum, ": priority = ", turn->Priority,
                             ": Highlight ID = ", turn->HighlightID);
    }

    TestMatchLog::Append("前半", MatchFirstHalfResponse.size(), ":後半", MatchSecondHalfResponse.size());
    MatchResponseLog();
}

void TestMatchLogicController::MatchResponseLog() const {
    TestMatchLog::Append("---------- 試合レスポンスログ ----------");
    for (const auto& turn : IsFirstHalf ? MatchFirstHalfResponse : MatchSecondHalfResponse)
        TestMatchLog::Append(IsFirstHalf ? "前半" : "後半", "レスポンス =  ", LogString(*turn));
}

}  // namespace game
