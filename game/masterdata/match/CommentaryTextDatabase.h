#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/CommentaryTextMaster.h"

namespace game {

// What the commentator says during which scene.
class CommentaryTextDatabase : public Database<CommentaryTextMaster> {};

}  // namespace game
