#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/ConfigMaster.h"

namespace game {

// Settings that the game server hands to the client.
class ConfigDatabase : public Database<ConfigMaster> {};

}  // namespace game
