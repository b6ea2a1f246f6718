#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/core/DateTime.h"
#include "game/net/GachaMessages.h"

namespace game {

// A recruit campaign as the recruit screen shows it.
struct GachaEventList {
    enum class PickUpType { None, Item, Footballer, Mix };
    enum class DescriptionType { Item, Footballer, Mix };

    // What one of its buttons pays and brings.
    struct Draw {
        int GachaId = 0;  // 0: there is no such button
        int PlayTimes = 1;
        int CostID = 0, Cost = 0;  // an item, and how many of it for all plays
        int Lot = 0, Bouns = 0;    // so many come, and so many on top
    };
    static constexpr int DozenLot = 10;

    // Chances in percent: items first, then footballers by their rarity from 1 to 9.
    using Rates = std::array<float, 10>;

    int GachaId = 0;
    bool IsToll = false;  // the others are drawn as often at once as the player can pay
    std::string EventName, EventDate;
    std::optional<DateTime> EventEndDate;
    std::string TopBanner, UnderBanner;  // addresses: its card, and the picture behind the screen
    PickUpType PickUp = PickUpType::None;
    int PickUpID = 0;
    Draw Single, Dozen;
    DescriptionType Description = DescriptionType::Footballer;
    Rates Weights{};

    bool IsOver() const;

    // In the server's order. The new player's first draw stands alone, with one button, and never among the
    // others.
    using Reply = MessageGetGachaList::MessageReceiveData;
    static std::vector<GachaEventList> ListOf(const Reply& reply, int tutorialID, bool isTutorial);

    static int Held(int costID);  // what the player has of a currency or ticket
};

}  // namespace game
