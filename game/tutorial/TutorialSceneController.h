#pragma once
#include "engine/resources/Texture.h"
#include "game/ui/screens/SceneBase.h"

namespace game {

// The screen where new players create their club. It then opens the recruit screen for their first gacha
// draw.
class TutorialSceneController : public SceneBase {
public:
    // Opens the recruit screen for the first gacha draw. Opens the home screen instead if this draw has
    // already been made, for example because the player has logged in to an existing club.
    static void OpenHomeOrFirstDraw();

private:
    engine::Routine OnStart() override;

    engine::SpriteRef BackgroundImage;

    BOOST_DESCRIBE_CLASS(TutorialSceneController, (SceneBase), (), (), (BackgroundImage))
};

}  // namespace game
