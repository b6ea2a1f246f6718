#pragma once
#include "engine/ui/Image.h"
#include "game/core/GameDefinition.h"

namespace game {

// The picture of what is paid: coins, cash, or a ticket, whose own picture comes a little later.
class CostIcon : public engine::Component {
public:
    static constexpr int Coins = GameDefinition::Specification::CoinItemID, Cash = 2;  // items

    void Show(int itemID);

private:
    static constexpr float TicketScale = 1.8f;  // pictures of items have wide margins

    engine::Ptr<engine::Image> Icon;
    std::vector<engine::SpriteRef> Sprites;  // coins, cash
    engine::RoutineHandle load;

    BOOST_DESCRIBE_CLASS(CostIcon, (engine::Component), (), (), (Icon, Sprites))
};

}  // namespace game
