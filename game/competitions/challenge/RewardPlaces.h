#pragma once
#include <vector>

#include "game/net/PlayerRecords.h"
#include "game/ui/cards/FootballerIcon.h"
#include "game/ui/cards/ItemIcon.h"

namespace game {

// Places for rewards: cards for footballers, and pictures for items. Each stands in a cell of its own; cells
// without a reward are hidden, rewards without a cell aren't shown.
class RewardPlaces : public engine::Component {
public:
    using Cells = std::vector<engine::Ptr<engine::SceneObject>>;

    Cells Show(const List<RewardMasterData>& rewards);  // those that show one, items first

private:
    std::vector<engine::Ptr<FootballerIcon>> FootballerIcons;
    std::vector<engine::Ptr<ItemIcon>> ItemIconArray;

    BOOST_DESCRIBE_CLASS(RewardPlaces, (engine::Component), (), (), (FootballerIcons, ItemIconArray))
};

}  // namespace game
