#pragma once
#include "game/core/GameDefinition.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerMaster.h"

namespace game {

// Footballer cards, with references to their person, rarity, abilities and skills. For derived values, see
// FootballerDatabaseExtension.
class FootballerDatabase : public Database<FootballerMaster> {
public:
    static constexpr int FootballerSkillCount = GameDefinition::Specification::MaxHavingSkillNum;
};

}  // namespace game
