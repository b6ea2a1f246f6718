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
    auto found =
        std::ranges::find_if(PossessionRatios, [&](float ratio) { return !(ratio > dominationRate); });
    if (found == PossessionRatios.end()) --found;
    const auto index = static_cast<std::size_t>(found - PossessionRatios.begin());
    TestMatchLog::Append("select possession_ratio_", index + 1, " = ", *found);
    return static_cast<int>(TurnNumByRatios.at(index));
}

void TestStartGridRatioDatas::Initialize() {
    Load("TestMasterData/alpha_1_start_grid_ratio");
    int cell = 11;
    for (const auto& row : All()) {
        int column = 0;
        for (int weight : {row.weight1, row.weight2, row.weight3, row.weight4, row.weight5})
            WeightDatas[cell + column++] = weight;
        cell += 10;
    }
}

}  // namespace game
