#pragma once
#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"

namespace game {

// Shows a reward: an item or a footballer.
class RewardItem : public engine::Component {
public:
    void SetItem(int itemID, int count);
    void SetFootballer(int footballerID, FootballerIcon::ViewType view);

private:
    engine::Ptr<ItemIcon> Item;
    engine::Ptr<FootballerIcon> Footballer;

    BOOST_DESCRIBE_CLASS(RewardItem, (engine::Component), (), (), (Item, Footballer))
};

}  // namespace game
