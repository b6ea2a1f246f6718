#pragma once
#include "game/core/EnumNames.h"

namespace game {

// What decides a turn of a match: two footballers in a duel of one ability against another.
enum class HighlightActionType {
    None = 0,
    Dri = 1,      // dribbling against tackling
    Pas = 2,      // passing against cutting
    Sho_Blk = 3,  // shooting against blocking
    Sho_Gk = 4    // shooting against the goalkeeper
};
BOOST_DESCRIBE_ENUM(HighlightActionType, None, Dri, Pas, Sho_Blk, Sho_Gk)

enum class HighlightActionResultType { None = 0, Success = 1, Failure = 2 };
BOOST_DESCRIBE_ENUM(HighlightActionResultType, None, Success, Failure)

enum class HighlightShootResultType { None = 0, Success = 1, Failure = 2, Block = 3 };
BOOST_DESCRIBE_ENUM(HighlightShootResultType, None, Success, Failure, Block)

}  // namespace game
