#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/CommentaryTextMaster.h"

namespace game {

// Lines of commentary for the scenes of a match.
class CommentaryTextDatabase : public Database<CommentaryTextMaster> {};

}  // namespace game
