#pragma once
#include "game/net/ChallengeModeMessageController.h"
#include "game/net/ChallengeTypes.h"

namespace game {

// Selects a challenge match and opens the squad screen to prepare for it.
struct ChallengeOpponent {
    using Reply = ChallengeModeMessageController::UserReply;
    using Match = std::shared_ptr<UserChallengeMatch>;  // the player's progress in the match

    // Stores the match in TeamManager as the selected challenge match. `stageState` specifies whether the
    // player has cleared the stage that contains the match. Returns false if the server hasn't sent an
    // opponent.
    static bool Choose(const Reply& reply, const Match& match, ClearState stageState);
    static void ChooseAndShowSquad(const Reply& reply, const Match& match, ClearState stageState);
};

}  // namespace game
