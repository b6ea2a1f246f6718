#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerAbilityMaster.h"

namespace game {

// The abilities that a card starts with, and where on the pitch its footballer plays best.
class FootballerAbilityDatabase : public Database<FootballerAbilityMaster> {};

}  // namespace game
