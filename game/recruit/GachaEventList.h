#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/core/DateTime.h"
#include "game/net/GachaMessages.h"

namespace game {

// A recruitment campaign, prepared for the recruit screen.
struct GachaEventList {
    enum class PickUpType { None, Item, Footballer, Mix };
    enum class DescriptionType { Item, Footballer, Mix };

    // A draw button: what it costs and how much it draws.
    struct Draw {
        int GachaId = 0;  // 0 if there is no such button
        int PlayTimes = 1;
        int CostID = 0, Cost = 0;  // item ID, and total price
        int Lot = 0, Bouns = 0;    // number of results, and number of bonuses
    };
    static constexpr int DozenLot = 10;

    // Probabilities in percent. The first value is for items, the others are for footballers of rarity 1 to
    // 9.
    using Rates = std::array<float, 10>;

    int GachaId = 0;
    bool IsToll = false;  // if false, the second button draws as often as the player can pay for
    std::string EventName, EventDate;
    std::optional<DateTime> EventEndDate;
    std::string TopBanner, UnderBanner;  // image paths of the card and the background
    PickUpType PickUp = PickUpType::None;
    int PickUpID = 0;
    Draw Single, Dozen;
    DescriptionType Description = DescriptionType::Footballer;
    Rates Weights{};

    bool IsOver() const;

    // Returns the campaigns in the server's order. A new player's first draw is a separate campaign with a
    // single button. If `isTutorial` is true, only that campaign is returned, otherwise all others.
    using Reply = MessageGetGachaList::MessageReceiveData;
    static std::vector<GachaEventList> ListOf(const Reply& reply, int tutorialID, bool isTutorial);

    static int GetOwnedAmount(int costID);  // amount that the player owns of a currency or ticket
};

}  // namespace game
