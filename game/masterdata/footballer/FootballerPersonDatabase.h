#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/FootballerPersonMaster.h"

namespace game {

// The persons behind the cards; one person can have several cards.
class FootballerPersonDatabase : public Database<FootballerPersonMaster> {};

}  // namespace game
