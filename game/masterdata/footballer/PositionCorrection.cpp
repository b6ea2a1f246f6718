/*
 * Rates how well a position suits a footballer by searching the ability table's position lists,
 * then reads the matching multiplier from the configuration.
 */
#include "game/masterdata/footballer/PositionCorrection.h"

#include <algorithm>

#include "game/masterdata/config/ConfigDatabase.h"
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"

namespace game {

// The code is the enumerator's name in capitals, so Cam gives "CAM". Renaming an enumerator would
// break the match with the table.
std::string PositionCode(FootballerGridPositionType position) {
    std::string code = EnumName(position);
    std::transform(code.begin(), code.end(), code.begin(),
                   [](char c) { return c >= 'a' && c <= 'z' ? static_cast<char>(c - 'a' + 'A') : c; });
    return code;
}

float GetPositionCorrection(int abilityId, FootballerGridPositionType position) {
    if (position == FootballerGridPositionType::None) return 1;

    // The code is computed once, when the lambda is created, and reused for both lists.
    auto isAmong = [code = PositionCode(position)](const std::vector<MasterText>& positions) {
        return std::find(positions.begin(), positions.end(), code) != positions.end();
    };

    const char* key = "NORMAL_POSITION_CORRECTION_VALUE";
    // Best is tested first, so a position in both lists gets the best multiplier.
    if (isAmong(FootballerAbilityDatabase::GetBestPositionList(abilityId)))
        key = "BEST_POSITION_CORRECTION_VALUE";
    else if (isAmong(FootballerAbilityDatabase::GetGoodPositionList(abilityId)))
        key = "GOOD_POSITION_CORRECTION_VALUE";
    return ConfigDatabase::GetConfigKeyFloat(key);
}

}  // namespace game
