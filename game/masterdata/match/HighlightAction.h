#pragma once
#include "game/core/EnumNames.h"

namespace game {

// The type of duel that decides a turn of a match. An ability of the attacker is compared with an ability of
// the defender.
enum class HighlightActionType {
    None = 0,
    Dri = 1,      // dribble vs. tackle
    Pas = 2,      // pass vs. interception
    Sho_Blk = 3,  // shot vs. block
    Sho_Gk = 4    // shot vs. save
};
BOOST_DESCRIBE_ENUM(HighlightActionType, None, Dri, Pas, Sho_Blk, Sho_Gk)

enum class HighlightActionResultType { None = 0, Success = 1, Failure = 2 };
BOOST_DESCRIBE_ENUM(HighlightActionResultType, None, Success, Failure)

enum class HighlightShootResultType { None = 0, Success = 1, Failure = 2, Block = 3 };
BOOST_DESCRIBE_ENUM(HighlightShootResultType, None, Success, Failure, Block)

}  // namespace game
