#pragma once
#include "engine/core/Routine.h"
#include "game/net/club/MatchTeam.h"

namespace game {

// What squads cost: vitality for a match, items for tired footballers.
struct SquadDialog {
    // Whether the club can kick off now. If it can't, the player may restore its vitality with an item or
    // coins, and then kicks off again himself.
    static engine::Answer<bool> CheckBehavior(int cost);

    enum class StaminaOutcome { None, Recovered, GoToShop };
    static engine::Answer<StaminaOutcome> FootballerStaminaRecoverFlowProcess(
        std::shared_ptr<MatchTeam> team);

private:
    static engine::Routine RecoveryVitality(int itemId);  // 0: with coins
};

}  // namespace game
