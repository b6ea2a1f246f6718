#pragma once
#include "engine/core/Routine.h"
#include "game/net/club/MatchTeam.h"

namespace game {

// What squads cost: vitality for a match, items for tired footballers.
struct SquadDialog {
    // Whether the club can kick off now. If it can't, the player may restore its vitality with an item or
    // coins, and then kicks off again himself.
    static engine::Answer<bool> CheckBehavior(int cost);

    // Restores a whole squad if the player likes to. True: he lacks items, and goes to the shop for them.
    static engine::Answer<bool> FootballerStaminaRecoverFlowProcess(std::shared_ptr<MatchTeam> team);

private:
    static engine::Routine RecoveryVitality(int itemId);  // 0: with coins
};

}  // namespace game
