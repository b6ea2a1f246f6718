/*
 * Gives access to the growth columns of a row by index, either all as a list or one selected by
 * ability type.
 */
#include "game/masterdata/footballer/FootballerPrmupDatabase.h"

#include "game/core/Debug.h"

namespace game {

namespace {

using Row = FootballerPrmupMaster;

// The order is a contract: AbilityColumn's result indexes this array, and GetParamList returns
// values in the same order. Index 2 is Sho, for example.
constexpr int Row::*columns[] = {&Row::Pas, &Row::Dri, &Row::Sho, &Row::Cut, &Row::Tkl, &Row::Blk, &Row::Sav,
                                 &Row::Rsh, &Row::Sep, &Row::Vns, &Row::Men, &Row::Jdg, &Row::Rea};

}  // namespace

std::vector<int> FootballerPrmupDatabase::GetParamList(int key) {
    Row row = Get(key);
    std::vector<int> list;
    for (auto column : columns) list.push_back(row.*column);
    return list;
}

int FootballerPrmupDatabaseExtension::GetAbilityRise(const Row& row, FootballerAbilityType type) {
    if (auto column = AbilityColumn(type)) return row.*columns[*column];
    // An ability without a column counts as not growing.
    Debug::LogError("wrong abilityType=", EnumName(type));
    return 0;
}

}  // namespace game
