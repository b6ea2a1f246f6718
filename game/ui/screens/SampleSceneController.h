#pragma once
#include "engine/resources/Texture.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// A screen that has nothing to show yet but the shared header, with its way back and the side menu.
class SampleSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

private:
    engine::SpriteRef Background;  // the usual one without it

    BOOST_DESCRIBE_CLASS(SampleSceneController, (SceneBase), (), (), (Background))
};

}  // namespace game
