#pragma once
#include <vector>

#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/net/PlayerRecords.h"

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
    bool HidesNames = false;  // of the items
    int Few = 5;              // more than so many stand there smaller
    glm::vec2 Scales{1, 1};   // of few and of more

    BOOST_DESCRIBE_CLASS(RewardPlaces, (engine::Component), (), (),
                         (FootballerIcons, ItemIconArray, HidesNames, Few, Scales))
};

}  // namespace game
