#pragma once
#include "engine/resources/Texture.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// A new player founds his club here, and goes on to his first draw.
class TutorialSceneController : public SceneBase {
private:
    engine::Routine OnStart() override;

    engine::SpriteRef BackgroundImage;

    BOOST_DESCRIBE_CLASS(TutorialSceneController, (SceneBase), (), (), (BackgroundImage))
};

}  // namespace game
