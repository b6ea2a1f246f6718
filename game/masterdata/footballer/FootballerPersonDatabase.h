#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPersonMaster.h"

namespace game {

// The people shown on footballer cards. One person can appear on several cards.
class FootballerPersonDatabase : public Database<FootballerPersonMaster> {};

}  // namespace game
