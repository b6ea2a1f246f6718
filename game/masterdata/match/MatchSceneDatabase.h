#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MatchSceneMaster.h"

namespace game {

// The scenes that highlights consist of.
class MatchSceneDatabase : public Database<MatchSceneMaster> {};

}  // namespace game
