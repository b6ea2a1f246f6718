#pragma once
#include "engine/core/Routine.h"
#include "game/net/club/MatchTeam.h"

namespace game {

// Dialogs that restore the resources consumed by matches: the club's vitality and the footballers' stamina.
struct SquadDialog {
    // Returns true if the club has enough vitality for a match that costs `cost`. Otherwise, offers to
    // restore the vitality with an item or, if `offersItems` is false, with coins. Then returns false, even
    // if the player accepts.
    static engine::Task<bool> CheckBehavior(int cost, bool offersItems);
    static bool HasRecoveryItems();  // returns true if the club has items that restore its vitality

    // Offers to restore the stamina of the whole squad. Returns true if the player doesn't have enough items
    // and wants to buy some in the shop.
    static engine::Task<bool> FootballerStaminaRecoverFlowProcess(std::shared_ptr<MatchTeam> team);

private:
    static engine::Routine OfferItems();
    static engine::Routine OfferPayment(int cost);
    static engine::Routine RecoveryVitality(int itemId);
};

}  // namespace game
