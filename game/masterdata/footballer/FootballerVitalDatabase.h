#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerVitalMaster.h"

namespace game {

// The course of form that a card goes through day by day.
class FootballerVitalDatabase : public Database<FootballerVitalMaster> {};

}  // namespace game
