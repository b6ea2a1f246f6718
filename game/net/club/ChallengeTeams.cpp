/*
 * Computes the strength of computer-controlled footballers and lists the members of their teams.
 * Abilities are read through AbilityOf, which maps an ability type to a field of the record, so
 * the power formula and the parameter arrays treat values that weren't sent alike. The team
 * methods gather the numbered slot fields into lists, and PickedOutChallengeFootballers uses those
 * IDs to select the team's records from a larger list.
 */
#include "game/net/club/ChallengeTeams.h"

#include <algorithm>

#include "game/core/Debug.h"
#include "game/masterdata/footballer/FootballerDatabaseExtension.h"
#include "game/masterdata/footballer/FootballerPower.h"
#include "game/masterdata/footballer/PositionCorrection.h"

namespace game {
namespace {

int AbilityOf(const MasterChallengeFootballer& footballer, FootballerAbilityType type) {
    using Footballer = MasterChallengeFootballer;
    // AbilityColumn's result is used as an index into this table, so the order of the entries must
    // match its column numbers.
    static constexpr std::optional<int> Footballer::*abilities[] = {
        &Footballer::pas, &Footballer::dri, &Footballer::sho, &Footballer::cut, &Footballer::tkl,
        &Footballer::blk, &Footballer::sav, &Footballer::rsh, &Footballer::sep, &Footballer::vsn,
        &Footballer::men, &Footballer::jdg, &Footballer::rea};
    const auto column = AbilityColumn(type);
    // A type without a column and an ability that wasn't sent both count as 0.
    return column ? (footballer.*abilities[*column]).value_or(0) : 0;
}

template <std::size_t N>
std::array<int, N> AbilitiesOf(const MasterChallengeFootballer& footballer,
                               const FootballerAbilityType (&types)[N]) {
    std::array<int, N> values;
    // Writes all N elements, which matters because `values` starts uninitialized. The result has
    // the order of `types`.
    std::transform(std::begin(types), std::end(types), values.begin(),
                   [&](auto type) { return AbilityOf(footballer, type); });
    return values;
}

}  // namespace

int MasterChallengeFootballer::GetTotalPower(FootballerGridPositionType gridpositionType) const {
    FootballerMaster card = FootballerDatabase::Get(footballer_id);
    float correction = GetPositionCorrection(card.AbilityId, gridpositionType);
    // Without customization, the power comes from the card at this record's level, and the ability
    // fields here are ignored.
    if (!is_customize) return FootballerDatabaseExtension::GetTotalPower(card, level, correction);

    // The correction is applied to each ability before the formula sees it, not to the finished
    // power. With a correction of 0.5, an ability of 80 enters as 40.
    return CalcFootballerPower(
        FootballerDatabaseExtension::GetBasePosition(card), card.AbilityId,
        [&](auto type) { return correction * static_cast<float>(AbilityOf(*this, type)); });
}

float MasterChallengeFootballer::GetCorrectionNum(FootballerGridPositionType positionDetailtype) const {
    return GetPositionCorrection(FootballerDatabase::Get(footballer_id).AbilityId, positionDetailtype);
}

std::array<int, 8> MasterChallengeFootballer::GetFieldPlayerParameters() const {
    return AbilitiesOf(*this, fieldAbilities);
}

std::array<int, 5> MasterChallengeFootballer::GetGKPlayerParameters() const {
    return AbilitiesOf(*this, keeperAbilities);
}

std::vector<int> MasterChallengeTeam::GetChallengeStartMemberFootballerIDs() const {
    // The keeper must stay last, at index 10. MatchTeam copies this list to its slots by index,
    // and the cell list covers just the ten before him.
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

std::vector<int> MasterChallengeTeam::GetChallengeFootballerCells() const {
    return {footballer_1_pos, footballer_2_pos, footballer_3_pos, footballer_4_pos, footballer_5_pos,
            footballer_6_pos, footballer_7_pos, footballer_8_pos, footballer_9_pos, footballer_10_pos};
}

std::vector<int> MasterChallengeTeam::GetAllChallengeFootballerIDs() const {
    std::vector<int> ids = GetChallengeBenchFootballerIDs();
    const std::vector<int> starters = GetChallengeStartMemberFootballerIDs();
    ids.insert(ids.end(), starters.begin(), starters.end());
    return ids;
}

List<MasterChallengeFootballer> MasterChallengeTeam::PickedOutChallengeFootballers(
    const List<MasterChallengeFootballer>& beforePickedOutFootballers) const {
    // Built in the order of the team's IDs, not that of the given list. An ID without a record is
    // logged and left out, so the result can have fewer than 18 entries, and an index then no
    // longer identifies a slot. Null records are skipped, and if several share an ID, the first
    // one is taken.
    List<MasterChallengeFootballer> members = Empty;
    for (int footballerId : GetAllChallengeFootballerIDs()) {
        auto found = std::find_if(
            beforePickedOutFootballers.begin(), beforePickedOutFootballers.end(),
            [&](const auto& footballer) { return footballer && footballer->id == footballerId; });
        if (found != beforePickedOutFootballers.end())
            members.push_back(*found);
        else
            Debug::LogError("存在しないチャレンジCPU選手データです。");
    }
    return members;
}

}  // namespace game
