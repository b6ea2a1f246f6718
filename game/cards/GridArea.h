#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

struct UserFootballer;

// A cell of the pitch to which a footballer can be carried: seen while he is, and brighter where he plays
// well.
class GridArea : public engine::Component {
public:
    enum class OnFootballerGridType { Best, Good, Normal };

    void SetUp(int gridID);  // its cell
    void SetGridImage(OnFootballerGridType type);
    void SetEnableOnPointerImage(bool isEnabled) { OnPointerImage->SetEnabled(isEnabled); }

    int GridID = 0;

private:
    engine::Ptr<engine::Image> NormalGridImage, BestGridImage, LightImage, OnPointerImage;
    engine::Ptr<engine::Text> GridText;

    BOOST_DESCRIBE_CLASS(GridArea, (engine::Component), (GridID), (),
                         (NormalGridImage, BestGridImage, LightImage, OnPointerImage, GridText))
};

}  // namespace game
