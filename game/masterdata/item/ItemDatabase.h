#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ItemMaster.h"

namespace game {

// Items: what they are, do and cost, and until when they are valid.
class ItemDatabase : public Database<ItemMaster> {};

}  // namespace game
