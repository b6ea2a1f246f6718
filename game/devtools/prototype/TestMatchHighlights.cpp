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

}  // namespace

void TestMatchLogicController::TrunHighilightJuge() {
    if (!OffenseKeyFootballer || !OffenseKeyFootballer->GridObject) return;
    auto number = [](const char* key) { return ConfigDatabase::GetConfigKeyInt(key); };
    MatchTurnData& turn = Turn();
    int cell = OffenseKeyFootballer->GridObject->ID;
    const int min = number("MATCH_GRID_CHANGE_RANGE_MIN"), max = number("MATCH_GRID_CHANGE_RANGE_MAX");
    if (cell > min) cell += number("MATCH_GRID_CHANGE_VALUE") - (cell > max ? max : min);
    const bool isShot = turn.ShootResult != HighlightShootResultType::None;
    if (!isShot && cell == number("MATCH_SHOOT_GRID")) cell = number("MATCH_SHOOT_CHANGE_GRID");
    const bool hasFailed = turn.ActionResult == HighlightActionResultType::Failure;
    const int shot =
        static_cast<int>(hasFailed || !isShot ? HighlightShootResultType::Failure : turn.ShootResult);
    const auto& key = *OffenseKeyFootballer;
    auto row = MatchHighlightPickupDatabase::GetData(static_cast<int>(key.OffenseActionType),
                                                     static_cast<int>(turn.ActionResult), shot, cell);
    if (!row)
        Debug::LogError("ハイライトなし :", TurnNum, ":", static_cast<int>(key.OffenseActionType), ":",
                        static_cast<int>(turn.ActionResult), ":", shot, ":", cell);
    turn.HighlightID = row ? row->HighlightId : 0;
    turn.OffenseSkillLevel = key.UseSkillLevel;
    turn.OffenseSkillID = key.UseSkillID;
}

// Selects the highlights of a half. All goals become highlights. If there are fewer than HalfHighilightNum
// goals, turns with a skill are added, then successful attacks, and finally failed attacks.
void TestMatchLogicController::PalybackHighilightDecision() {
    int goals = 100, skills = 200, successes = 300, failures = 400;
    for (const auto& turn : TurnOrders)
        turn->Priority = turn->ShootResult == HighlightShootResultType::Success     ? goals++
                         : turn->OffenseSkillID > 0 && turn->OffenseSkillLevel > 0  ? skills++
                         : turn->ActionResult == HighlightActionResultType::Success ? successes--
                                                                                    : failures--;
    TestMatchLog::Append("---------ハイライト再生回数", HalfHighilightNum);
    Turns chosen = TurnOrders;
    std::ranges::stable_sort(chosen, {}, [](const auto& turn) { return turn->Priority; });
    const auto isGoal = [](const auto& turn) {
        return turn->ShootResult == HighlightShootResultType::Success;
    };
    const auto count = std::max<std::size_t>(static_cast<std::size_t>(HalfHighilightNum),
                                             static_cast<std::size_t>(std::ranges::count_if(chosen, isGoal)));
    chosen.resize(std::min(count, chosen.size()));
    Turns& response = IsFirstHalf ? MatchFirstHalfResponse : MatchSecondHalfResponse;
    for (std::size_t i = 0; i < TurnOrders.size(); ++i) {
        const auto& turn = TurnOrders[i];
        if (std::ranges::find(chosen, turn) == chosen.end()) continue;
        turn->TurnNum = static_cast<int>(i) + (IsFirstHalf ? 1 : 11);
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
