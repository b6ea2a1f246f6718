#pragma once
#include <vector>

#include "game/cards/FootballerIcon.h"
#include "game/cards/ItemIcon.h"
#include "game/net/PlayerRecords.h"

namespace game {

// A row of rewards, with cards for footballers and icons for items. Each is in a separate cell. Unused cells
// are hidden, and rewards without a free cell aren't shown.
class RewardRow : public engine::Component {
public:
    using Cells = std::vector<engine::Ptr<engine::SceneObject>>;

    Cells Show(const List<RewardMasterData>& rewards);  // returns the used cells, items first

private:
    std::vector<engine::Ptr<FootballerIcon>> FootballerIcons;
    std::vector<engine::Ptr<ItemIcon>> ItemIconArray;
    bool HidesNames = false;   // for items only
    int MaxFullSizeCount = 5;  // if there are more rewards, they are scaled down
    glm::vec2 Scales{1, 1};    // for up to `MaxFullSizeCount` rewards, and for more

    BOOST_DESCRIBE_CLASS(RewardRow, (engine::Component), (), (),
                         (FootballerIcons, ItemIconArray, HidesNames, MaxFullSizeCount, Scales))
};

}  // namespace game
