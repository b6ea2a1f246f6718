/*
 * Reads positions and ability values from footballer rows and adds abilities up to totals. Lookup
 * by ability type goes through AbilityColumn, whose index selects a member pointer, and
 * GetAbilityInitial only adds an error message to that lookup.
 */
#include "game/masterdata/footballer/FootballerAbilityDatabase.h"

#include "game/core/Debug.h"

namespace game {

std::vector<MasterText> FootballerAbilityDatabase::GetBestPositionList(int key) {
    FootballerAbilityMaster row = Get(key);
    return {row.MainPosition1, row.MainPosition2, row.MainPosition3};
}

std::vector<MasterText> FootballerAbilityDatabase::GetGoodPositionList(int key) {
    FootballerAbilityMaster row = Get(key);
    return {row.SubPosition1, row.SubPosition2, row.SubPosition3};
}

int GetByFootballerAbilityType(const FootballerAbilityMaster& row, FootballerAbilityType type) {
    using Row = FootballerAbilityMaster;
    // The order must match the enum from Pas to Rea, because AbilityColumn returns the type's
    // value minus 1. Cut is 4, for example, and selects index 3. The column for Set is named Sep.
    static constexpr int Row::*columns[] = {&Row::Pas, &Row::Dri, &Row::Sho, &Row::Cut, &Row::Tkl,
                                            &Row::Blk, &Row::Sav, &Row::Rsh, &Row::Sep, &Row::Vsn,
                                            &Row::Men, &Row::Jdg, &Row::Rea};
    auto column = AbilityColumn(type);
    return column ? row.*columns[*column] : 0;
}

int FootballerAbilityDatabaseExtension::GetAbilityInitial(const FootballerAbilityMaster& row,
                                                          FootballerAbilityType type) {
    if (!AbilityColumn(type)) Debug::LogError("wrong abilityType=", EnumName(type));
    return GetByFootballerAbilityType(row, type);
}

// Includes Fed, which has no ability type, so this total can't be rebuilt from
// GetByFootballerAbilityType alone.
int FootballerAbilityDatabaseExtension::GetTotal(const FootballerAbilityMaster& row) {
    return row.Pas + row.Dri + row.Sho + row.Cut + row.Tkl + row.Blk + row.Rsh + row.Fed;
}

float FootballerAbilityDatabaseExtension::GoalKeeperTotal(const FootballerAbilityMaster& row) {
    return row.Sav + row.Rsh;
}

}  // namespace game
