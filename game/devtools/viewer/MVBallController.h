#pragma once
#include "engine/ui/Text.h"

namespace game {

// Controls the ball in the model viewer, which is displayed next to the footballer for comparison.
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
