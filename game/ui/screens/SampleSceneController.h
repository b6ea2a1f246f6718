#pragma once
#include "engine/resources/Texture.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// A placeholder for screens without content. Only displays the shared header with the back button and the
// side menu.
class SampleSceneController : public SceneBase {
public:
    engine::Routine OnStart() override;

private:
    engine::SpriteRef Background;  // background image; null for the standard background

    BOOST_DESCRIBE_CLASS(SampleSceneController, (SceneBase), (), (), (Background))
};

}  // namespace game
