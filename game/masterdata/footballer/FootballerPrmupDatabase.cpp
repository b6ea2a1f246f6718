#include "game/masterdata/footballer/FootballerPrmupDatabase.h"

#include "game/core/Debug.h"

namespace game {

std::vector<int> FootballerPrmupDatabase::GetParamList(int key) {
    FootballerPrmupMaster row = Get(key);
    return {row.Pas, row.Dri, row.Sho, row.Cut, row.Tkl, row.Blk, row.Sav,
            row.Rsh, row.Sep, row.Vns, row.Men, row.Jdg, row.Rea};
}

int FootballerPrmupDatabaseExtension::GetAbilityRise(const FootballerPrmupMaster& row,
                                                     FootballerAbilityType type) {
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
            return row.Vns;
        case FootballerAbilityType::Men:
            return row.Men;
        case FootballerAbilityType::Jdg:
            return row.Jdg;
        case FootballerAbilityType::Rea:
            return row.Rea;
        default:
            Debug::LogError("wrong abilityType=", EnumName(type));
            return 0;
    }
}

}  // namespace game
