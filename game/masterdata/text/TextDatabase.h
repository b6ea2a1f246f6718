#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/TextMaster.h"

namespace game {

// Every text that the game server delivers, in nine languages.
class TextDatabase : public Database<TextMaster> {};

}  // namespace game
