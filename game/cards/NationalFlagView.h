#pragma once
#include "engine/ui/Image.h"
#include "game/ui/design/CameraSetter.h"

namespace game {

// The flag of the country that a footballer plays for. An id that is none leaves it as it is; while one loads
// nothing is seen.
class NationalFlagView : public engine::Component {
public:
    static constexpr const char* NationalFlagPath = "icon/flags/{0}.png";
    static constexpr float NationalFlagBaseSizeX = 32, NationalFlagBaseSizeY = 43;

    void SetUp(int footballerId, CameraSetter::DepthType depthType);  // to that layer, unless it is Non
    void SetUpAndSizeSet(int footballerId, float size, CameraSetter::DepthType depthType);  // its width

    engine::SpriteRef NationalFlagSprite;
    bool IsLoading = false;

private:
    engine::Ptr<engine::Image> NationalFlagImage;
    engine::RoutineHandle load;

    BOOST_DESCRIBE_CLASS(NationalFlagView, (engine::Component), (), (), (NationalFlagImage))
};

}  // namespace game
