#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

struct UserFootballer;

// A cell of the pitch onto which a footballer can be dragged. The cell is visible during the drag, and
// brighter if the position suits the footballer.
class GridArea : public engine::Component {
public:
    enum class OnFootballerGridType { Best, Good, Normal };

    void SetUp(int gridID);
    void SetGridImage(OnFootballerGridType type);
    // Marks the cell as the one under the finger.
    void SetEnableOnPointerImage(bool isEnabled) { OnPointerImage->SetEnabled(isEnabled); }

    int GridID = 0;  // cell number (see GridHelper)

private:
    engine::Ptr<engine::Image> NormalGridImage, BestGridImage, LightImage, OnPointerImage;
    engine::Ptr<engine::Text> GridText;

    BOOST_DESCRIBE_CLASS(GridArea, (engine::Component), (GridID), (),
                         (NormalGridImage, BestGridImage, LightImage, OnPointerImage, GridText))
};

}  // namespace game
