#pragma once
#include "engine/ui/Image.h"
#include "game/ui/design/CameraSetter.h"

namespace game {

// Shows the flag of a footballer's country. Invalid IDs are ignored. The flag is hidden while loading.
class NationalFlagView : public engine::Component {
public:
    static constexpr const char* NationalFlagPath = "icon/flags/{0}.png";
    static constexpr float NationalFlagBaseSizeX = 32, NationalFlagBaseSizeY = 43;  // height and width

    // Loads the flag. `depthType` selects the render layer; Non keeps the current one. `size` is the width of
    // the flag.
    void SetUp(int footballerId, CameraSetter::DepthType depthType);
    void SetUpAndSizeSet(int footballerId, float size, CameraSetter::DepthType depthType);

    engine::SpriteRef NationalFlagSprite;
    bool IsLoading = false;

private:
    engine::Ptr<engine::Image> NationalFlagImage;
    engine::RoutineHandle load;

    BOOST_DESCRIBE_CLASS(NationalFlagView, (engine::Component), (), (), (NationalFlagImage))
};

}  // namespace game
