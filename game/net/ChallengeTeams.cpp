/*
 * Computes the power of computer-controlled footballers and assembles the squad of a challenge
 * team. GetTotalPower either delegates to the general card calculation or, for customized
 * footballers, averages the abilities stored in the record itself. The team's ID getters define a
 * fixed order, bench first and then starters, and PickedOutChallengeFootballers resolves those IDs
 * against a list of footballers in that order.
 */
#include "game/net/ChallengeTeams.h"

#include <algorithm>
#include <cmath>

#include "game/core/Debug.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/PositionCorrection.h"

namespace game {
namespace {

// In single precision and in this order, so that the result is the same everywhere.
template <std::size_t N>
float Sum(const std::array<int, N>& abilities, float correction) {
    // The correction is applied to each ability before adding. Factoring it out of the loop could
    // round differently, and the callers' floor can turn a tiny difference into a whole point.
    float sum = 0;
    for (int ability : abilities) sum += correction * static_cast<float>(ability);
    return sum;
}

}  // namespace

int MasterChallengeFootballer::GetTotalPower(FootballerGridPositionType gridpositionType) const {
    FootballerMaster card = FootballerDatabase::Get(footballer_id);
    // Without a grid position there is nothing to correct for, so the factor is neutral.
    float correction =
        gridpositionType == FootballerGridPositionType::None ? 1.f : GetCorrectionNum(gridpositionType);
    if (!is_customize) return FootballerDatabaseExtension::GetTotalPower(card, level, correction);
    // The card's own position selects the abilities, while the grid position only affects the
    // correction. A goalkeeper placed in the field is therefore still rated by the goalkeeper
    // abilities.
    switch (FootballerPositionType position = FootballerDatabaseExtension::GetBasePosition(card)) {
        case FootballerPositionType::Fw:
        case FootballerPositionType::Mf:
        case FootballerPositionType::Df:
            // Multiplying by 0.125 averages the eight abilities. For example, abilities that add
            // up to 563 with a correction of 0.5 give 281.5 * 0.125 = 35.1875, so the power is 35.
            return static_cast<int>(std::floor(Sum(GetFieldPlayerParameters(), correction) * 0.125f));
        case FootballerPositionType::Gk:
            // Goalkeepers have five abilities, so a sum of 352 with a correction of 1 gives 70.4
            // and a power of 70.
            return static_cast<int>(std::floor(Sum(GetGKPlayerParameters(), correction) / 5.f));
        default:
            Debug::LogError("wrong position=", EnumName(position), " AbilityId=", card.AbilityId);
            return 0;
    }
}

float MasterChallengeFootballer::GetCorrectionNum(FootballerGridPositionType positionDetailtype) const {
    return GetPositionCorrection(FootballerDatabase::Get(footballer_id).AbilityId, positionDetailtype);
}

std::array<int, 8> MasterChallengeFootballer::GetFieldPlayerParameters() const {
    // A missing ability counts as 0 but stays in the average, so it lowers the power. Adding an
    // ability here also requires a new divisor in GetTotalPower.
    return {pas.value_or(0), dri.value_or(0), sho.value_or(0), cut.value_or(0),
            tkl.value_or(0), blk.value_or(0), vsn.value_or(0), men.value_or(0)};
}

std::array<int, 5> MasterChallengeFootballer::GetGKPlayerParameters() const {
    return {sav.value_or(0), rsh.value_or(0), sep.value_or(0), jdg.value_or(0), rea.value_or(0)};
}

std::vector<int> MasterChallengeTeam::GetChallengeStartMemberFootballerIDs() const {
    return {challenge_footballer_id_1,  challenge_footballer_id_2, challenge_footballer_id_3,
            challenge_footballer_id_4,  challenge_footballer_id_5, challenge_footballer_id_6,
            challenge_footballer_id_7,  challenge_footballer_id_8, challenge_footballer_id_9,
            challenge_footballer_id_10, challenge_footballer_id_gk};
}

std::vector<int> MasterChallengeTeam::GetChallengeBenchFootballerIDs() const {
    return {challenge_footballer_id_bench_1, challenge_footballer_id_bench_2, challenge_footballer_id_bench_3,
            challenge_footballer_id_bench_4, challenge_footballer_id_bench_5, challenge_footballer_id_bench_6,
            challenge_footballer_id_bench_7};
}

std::vector<int> MasterChallengeTeam::GetAllChallengeFootballerIDs() const {
    // The seven bench IDs come first and the eleven starters follow, with the goalkeeper last.
    std::vector<int> ids = GetChallengeBenchFootballerIDs(),
                     starters = GetChallengeStartMemberFootballerIDs();
    ids.insert(ids.end(), starters.begin(), starters.end());
    return ids;
}

List<MasterChallengeFootballer> MasterChallengeTeam::PickedOutChallengeFootballers(
    const List<MasterChallengeFootballer>& beforePickedOutFootballers) const {
    List<MasterChallengeFootballer> picked = Empty;
    // The result follows the order of the team's IDs, not that of the input. An ID without a match
    // is logged and skipped, which moves later footballers forward, so an index in the result
    // doesn't reliably identify a slot in the team.
    for (int wanted : GetAllChallengeFootballerIDs()) {
        auto found =
            std::find_if(beforePickedOutFootballers.begin(), beforePickedOutFootballers.end(),
                         [&](const auto& footballer) { return footballer && footballer->id == wanted; });
        if (found != beforePickedOutFootballers.end())
            picked.push_back(*found);
        else
            Debug::LogError("存在しないチャレンジCPU選手データです。");
    }
    return picked;
}

}  // namespace game
