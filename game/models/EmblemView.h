#pragma once
#include <string>

#include "engine/ui/Image.h"
#include "game/ui/design/CameraSetter.h"

namespace game {

// The emblem of a club. An id that is none leaves it as it is.
class EmblemView : public engine::Component {
public:
    static constexpr const char* EmblemPath = "icon/emblem/tx_emblem_{0:D4}.png";

    void SetUp(int emblemID, CameraSetter::DepthType depthType);  // to that layer, unless it is Non
    void SetUpAndSizeSet(int emblemID, float size, CameraSetter::DepthType depthType);

    engine::SpriteRef EmblemSprite;
    bool IsLoading = false;

private:
    engine::Ptr<engine::Image> EmblemImage;
    engine::Ptr<engine::SceneObject> LoadingIndicator;
    engine::RoutineHandle load;

    BOOST_DESCRIBE_CLASS(EmblemView, (engine::Component), (), (), (EmblemImage, LoadingIndicator))
};

}  // namespace game
