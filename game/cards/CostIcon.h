#pragma once
#include "engine/ui/Image.h"
#include "game/core/GameDefinition.h"

namespace game {

// The icon next to a price: coins, cash or a ticket. The images of tickets are loaded from asset bundles.
class CostIcon : public engine::Component {
public:
    static constexpr int Coins = GameDefinition::Specification::CoinItemID, Cash = 2;  // item IDs

    void Show(int itemID);
    bool IsLoading() const { return load.IsRunning(); }

private:
    static constexpr float TicketScale = 1.8f;  // compensates for the wide margins of ticket images

    engine::Ptr<engine::Image> Icon;
    std::vector<engine::SpriteRef> Sprites;  // icons for coins and cash, indexed by item ID - 1
    engine::RoutineHandle load;

    BOOST_DESCRIBE_CLASS(CostIcon, (engine::Component), (), (), (Icon, Sprites))
};

}  // namespace game
