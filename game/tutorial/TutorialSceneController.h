#pragma once
#include "engine/resources/Texture.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The screen where new players create their club. It then opens the recruit screen for their first gacha
// draw.
class TutorialSceneController : public SceneBase {
private:
    engine::Routine OnStart() override;

    engine::SpriteRef BackgroundImage;

    BOOST_DESCRIBE_CLASS(TutorialSceneController, (SceneBase), (), (), (BackgroundImage))
};

}  // namespace game
