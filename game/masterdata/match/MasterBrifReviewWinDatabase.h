#pragma once
#include "game/masterdata/frame/Database.h"
#include "generated/masterdata/MasterBrifReviewWinMaster.h"

namespace game {

// Sentences for the review after a match, by result.
class MasterBrifReviewWinDatabase : public Database<MasterBrifReviewWinMaster> {};

}  // namespace game
