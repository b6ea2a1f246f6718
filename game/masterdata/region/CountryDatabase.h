#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/CountryMaster.h"

namespace game {

// The countries that footballers come from.
class CountryDatabase : public Database<CountryMaster> {};

}  // namespace game
