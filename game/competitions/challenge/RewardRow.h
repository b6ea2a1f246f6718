#pragma once
#include <vector>

#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/net/PlayerRecords.h"

namespace game {

// A row of rewards, with a card for each footballer and an icon for each item. The number of cells is fixed:
// unused cells are hidden, and surplus rewards aren't displayed.
class RewardRow : public engine::Component {
public:
    using Cells = std::vector<engine::Ptr<engine::SceneObject>>;

    // Displays the rewards. Returns the used cells: first those with items, then those with footballers.
    Cells Show(const List<RewardMasterData>& rewards);

private:
    std::vector<engine::Ptr<FootballerIcon>> FootballerIcons;
    std::vector<engine::Ptr<ItemIcon>> ItemIconArray;

    // Scale of the whole row: Scales.x for up to `MaxFullSizeCount` rewards, Scales.y for more.
    int MaxFullSizeCount = 5;
    glm::vec2 Scales{1, 1};

    BOOST_DESCRIBE_CLASS(RewardRow, (engine::Component), (), (),
                         (FootballerIcons, ItemIconArray, MaxFullSizeCount, Scales))
};

}  // namespace game
