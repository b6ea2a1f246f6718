#pragma once
#include "game/net/ChallengeModeMessageController.h"
#include "game/net/ChallengeTypes.h"

namespace game {

// Selects a challenge match and opens the squad screen to prepare for it.
struct ChallengeOpponent {
    using Mode = ChallengeModeMessageController::UserReply;
    using Match = std::shared_ptr<UserChallengeMatch>;

    // Stores the match in TeamManager as the selected challenge match. `stage` specifies whether the player
    // has cleared the stage that contains the match. Returns false if the server hasn't sent an opponent.
    static bool Choose(const Mode& mode, const Match& match, ClearState stage);
    static void ChooseAndShowSquad(const Mode& mode, const Match& match, ClearState stage);
};

}  // namespace game
