#pragma once
#include "engine/ui/Text.h"

namespace game {

// Shows and hides a ball next to the footballer in the model viewer, for comparing their sizes.
class MVBallController : public engine::Component {
public:
    bool IsShown() const { return Ball->ActiveSelf(); }
    void ToggleBallDisplay();

private:
    engine::Ptr<engine::SceneObject> Ball;
    engine::Ptr<engine::Text> ButtonText;

    BOOST_DESCRIBE_CLASS(MVBallController, (engine::Component), (ToggleBallDisplay), (), (Ball, ButtonText))
};

}  // namespace game
