#pragma once
#include "game/net/ChallengeModeMessageController.h"
#include "game/net/ChallengeTypes.h"

namespace game {

// The way from a challenge match to the squad screen, where the player prepares for it.
struct ChallengeOpponent {
    using Mode = ChallengeModeMessageController::UserReply;
    using Match = std::shared_ptr<UserChallengeMatch>;

    // Makes it the chosen match of TeamManager; `stage` is how far its stage has come. False, with a line in
    // the log, when the server has sent no opponent for it.
    static bool Choose(const Mode& mode, const Match& match, ClearState stage);
    static void ChooseAndShowSquad(const Mode& mode, const Match& match, ClearState stage);
};

}  // namespace game
