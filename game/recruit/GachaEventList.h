#pragma once
#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/core/DateTime.h"
#include "game/net/GachaMessages.h"

namespace game {

// A recruitment campaign, where the player pays to draw random footballers or items. Contains the data that
// the recruit screen displays.
struct GachaEventList {
    enum class PickUpType { None, Item, Footballer, Mix };
    enum class DescriptionType { Item, Footballer, Mix };

    // A button for buying one or more random draws.
    struct Draw {
        int GachaId = 0;     // ID of the gacha draw; 0: the campaign doesn't have this button
        int PlayTimes = 1;   // number of draws that a tap on the button makes
        int CostID = 0;      // ID of the currency or ticket that the player pays with
        int Cost = 0;        // total price of PlayTimes draws
        int DrawCount = 0;   // number of footballers or items that the player gets
        int BonusCount = 0;  // number of free footballers or items on top of DrawCount
    };
    static constexpr int MaxMultiDrawCount = 10;

    // The probabilities of drawing an item (index 0) or a footballer with 1 to 9 stars (indices 1 to 9), in
    // percent.
    using Rates = std::array<float, 10>;

    int GachaId = 0;
    // True for premium campaigns (GachaType::Charge), which have a details button. For other campaigns, the
    // client adds a button for several draws at once if the server hasn't defined one.
    bool IsPremium = false;
    std::string EventName, EventDate;
    std::optional<DateTime> EventEndDate;
    std::string TopBanner, UnderBanner;  // image paths of the carousel card and the background
    PickUpType PickUp = PickUpType::None;
    int PickUpID = 0;    // ID of the featured footballer or item
    Draw Single, Multi;  // the buttons for a single draw and for several draws
    DescriptionType Description = DescriptionType::Footballer;
    Rates Weights{};

    bool IsOver() const;

    // Returns the campaigns in the order of the server's reply. `tutorialID` is the ID of the special
    // campaign for a new player's first draw. If `isTutorial` is true, returns only this campaign, otherwise
    // all others.
    using Reply = MessageGetGachaList::MessageReceiveData;
    static std::vector<GachaEventList> CreateList(const Reply& reply, int tutorialID, bool isTutorial);

    static int GetOwnedAmount(int costID);  // returns how much the player owns of a currency or ticket
};

}  // namespace game
