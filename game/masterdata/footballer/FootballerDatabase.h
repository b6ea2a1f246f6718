#pragma once
#include "game/core/GameDefinition.h"
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerMaster.h"

namespace game {

// Footballer cards: who it is, how rare, with which abilities and skills. What follows from a card stands in
// FootballerDatabaseExtension.
class FootballerDatabase : public Database<FootballerMaster> {
public:
    static constexpr int FootballerSkillCount = GameDefinition::Specification::MaxHavingSkillNum;
};

}  // namespace game
