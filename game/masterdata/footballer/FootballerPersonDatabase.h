#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPersonMaster.h"

namespace game {

// The people on the footballer cards. One person can have several cards.
class FootballerPersonDatabase : public Database<FootballerPersonMaster> {};

}  // namespace game
