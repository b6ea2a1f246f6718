/*
 * Loads the balancing constants and the start weights of the cells, and prepares them for lookup.
 * Constants whose names share a part become lists in table order, and GetTurnNum pairs two of
 * these lists by index, so their rows must be in matching order.
 */
#include "game/devtools/prototype/TestTables.h"

#include <algorithm>

#include "game/devtools/prototype/TestMatchLog.h"

namespace game {

void TestMatchLogicConstansDatas::Initialize() {
    Load("TestMasterData/alpha1_matchlogic_constants");
    PossessionRatios = ValuesOf("possession_ratio_");
    TurnNumByRatios = ValuesOf("turn_num_by_ratio_");
    ShooterWeights = ValuesOf("shooter_decision_ratio_by_shoot_");
    ShooterPositionWeights = ValuesOf("shooter_decision_ratio_by_position_");
}

// Matches the part anywhere in the name and ignores the number after it; only the row order
// counts.
std::vector<float> TestMatchLogicConstansDatas::ValuesOf(std::string_view namePart) const {
    std::vector<float> values;
    for (const auto& constant : All())
        if (constant.name.find(namePart) != std::string::npos) values.push_back(constant.value);
    return values;
}

float TestMatchLogicConstansDatas::GetValue(std::string_view nameKey) const {
    auto found = std::ranges::find(All(), nameKey, &TestMatchLogicConstansData::name);
    return found == All().end() ? 0 : found->value;
}

int TestMatchLogicConstansDatas::GetTurnNum(float dominationRate) const {
    // Finds the first ratio that isn't above the rate, so the ratios must be in descending order.
    // With 1.5, 1.0 and 0.5, a rate of 1.2 selects index 1.
    auto found =
        std::ranges::find_if(PossessionRatios, [&](float ratio) { return !(ratio > dominationRate); });
    if (found == PossessionRatios.end()) --found;  // the last ratio also applies to weaker teams

    const auto index = static_cast<std::size_t>(found - PossessionRatios.begin());
    TestMatchLog::Append("select possession_ratio_", index + 1, " = ", *found);
    return static_cast<int>(TurnNumByRatios.at(index));
}

void TestStartGridRatioDatas::Initialize() {
    Load("TestMasterData/alpha_1_start_grid_ratio");
    // The first table row fills cells 11 to 15, the second 21 to 25; the row's own id isn't used.
    int cellID = 11;  // ID of the first cell in the row
    for (const auto& row : All()) {
        WeightDatas[cellID] = row.weight1;
        WeightDatas[cellID + 1] = row.weight2;
        WeightDatas[cellID + 2] = row.weight3;
        WeightDatas[cellID + 3] = row.weight4;
        WeightDatas[cellID + 4] = row.weight5;
        cellID += 10;
    }
}

}  // namespace game
