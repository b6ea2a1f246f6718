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
    auto number = [](const char* key) { return ConfigDatabase::GetConfigKeyInt(key); };
    const int min = number("MATCH_GRID_CHANGE_RANGE_MIN");
    const int max = number("MATCH_GRID_CHANGE_RANGE_MAX");
    if (cell > min) cell += number("MATCH_GRID_CHANGE_VALUE") - (cell > max ? max : min);
    if (!isShot && cell == number("MATCH_SHOOT_GRID")) return number("MATCH_SHOOT_CHANGE_GRID");
    return cell;
}

bool IsGoal(const std::shared_ptr<MatchTurnData>& turn) {
    return turn->ShootResult == HighlightShootResultType::Success;
}

// Numbers the turns of a half. The turns with the lowest priority values become highlights first: goals, then
// turns with a skill, successful attacks, and failed attacks.
void AssignPriorities(const TestMatchLogicController::Turns& turns) {
    int goals = 100, skills = 200, successes = 300, failures = 400;
    for (const auto& turn : turns) {
        const bool usesSkill = turn->OffenseSkillID > 0 && turn->OffenseSkillLevel > 0;
        if (IsGoal(turn)) {
            turn->Priority = goals;
            ++goals;
        } else if (usesSkill) {
            turn->Priority = skills;
            ++skills;
        } else if (turn->ActionResult == HighlightActionResultType::Success) {
            turn->Priority = successes;
            --successes;
        } else {
            turn->Priority = failures;
            --failures;
        }
    }
}

}  // namespace

void TestMatchLogicController::TrunHighilightJuge() {
    if (!OffenseKeyFootballer || !OffenseKeyFootballer->GridObject) return;

    MatchTurnData& turn = Turn();
    const auto& key = *OffenseKeyFootballer;
    const bool isShot = turn.ShootResult != HighlightShootResultType::None;
    const bool hasFailed = turn.ActionResult == HighlightActionResultType::Failure;
    const auto shootResult = hasFailed || !isShot ? HighlightShootResultType::Failure : turn.ShootResult;

    const int action = static_cast<int>(key.OffenseActionType);
    const int result = static_cast<int>(turn.ActionResult);
    const int shot = static_cast<int>(shootResult);
    const int cell = HighlightCell(key.GridObject->ID, isShot);
    const auto row = MatchHighlightPickupDatabase::GetData(action, result, shot, cell);
    if (!row) Debug::LogError("ハイライトなし :", TurnNum, ":", action, ":", result, ":", shot, ":", cell);

    turn.HighlightID = row ? row->HighlightId : 0;
    turn.OffenseSkillLevel = key.UseSkillLevel;
    turn.OffenseSkillID = key.UseSkillID;
}

// Selects the highlights of a half. All goals become highlights. If there are fewer than HalfHighilightNum
// goals, turns with a skill are added, then successful attacks, and finally failed attacks.
void TestMatchLogicController::PalybackHighilightDecision() {
    AssignPriorities(TurnOrders);
    TestMatchLog::Append("---------ハイライト再生回数", HalfHighilightNum);

    Turns chosen = TurnOrders;
    std::ranges::stable_sort(chosen, {}, [](const auto& turn) { return turn->Priority; });
    const auto goalCount = static_cast<std::size_t>(std::ranges::count_if(chosen, IsGoal));
    const std::size_t count = std::max(static_cast<std::size_t>(HalfHighilightNum), goalCount);
    chosen.resize(std::min(count, chosen.size()));

    // The highlights are played in the order of the turns, not of their priorities.
    Turns& response = IsFirstHalf ? MatchFirstHalfResponse : MatchSecondHalfResponse;
    const int firstTurnNumber = IsFirstHalf ? 1 : 11;
    for (std::size_t i = 0; i < TurnOrders.size(); ++i) {
        const auto& turn = TurnOrders[i];
        const bool isChosen = std::ranges::find(chosen, turn) != chosen.end();
        if (!isChosen) continue;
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
