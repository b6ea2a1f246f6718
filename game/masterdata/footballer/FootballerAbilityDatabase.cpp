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
    switch (type) {
        case FootballerAbilityType::Pas:
            return row.Pas;
        case FootballerAbilityType::Dri:
            return row.Dri;
        case FootballerAbilityType::Sho:
            return row.Sho;
        case FootballerAbilityType::Cut:
            return row.Cut;
        case FootballerAbilityType::Tkl:
            return row.Tkl;
        case FootballerAbilityType::Blk:
            return row.Blk;
        case FootballerAbilityType::Sav:
            return row.Sav;
        case FootballerAbilityType::Rsh:
            return row.Rsh;
        case FootballerAbilityType::Set:
            return row.Sep;
        case FootballerAbilityType::Vsn:
            return row.Vsn;
        case FootballerAbilityType::Men:
            return row.Men;
        case FootballerAbilityType::Jdg:
            return row.Jdg;
        case FootballerAbilityType::Rea:
            return row.Rea;
        default:
            return 0;
    }
}

int FootballerAbilityDatabaseExtension::GetAbilityInitial(const FootballerAbilityMaster& row,
                                                          FootballerAbilityType type) {
    if (type < FootballerAbilityType::Pas || type > FootballerAbilityType::Rea)
        Debug::LogError("wrong abilityType=", EnumName(type));
    return GetByFootballerAbilityType(row, type);
}

int FootballerAbilityDatabaseExtension::GetTotal(const FootballerAbilityMaster& row) {
    return row.Pas + row.Dri + row.Sho + row.Cut + row.Tkl + row.Blk + row.Rsh + row.Fed;
}

float FootballerAbilityDatabaseExtension::GoalKeeperTotal(const FootballerAbilityMaster& row) {
    return row.Sav + row.Rsh;
}

}  // namespace game
