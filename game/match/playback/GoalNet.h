#pragma once
#include "engine/draw/MeshRenderer.h"

namespace game {

// The net of a goal, which bulges where the ball hits it and swings back. Stands on the goal line; its net is
// on the side of +z.
class GoalNet : public engine::Component {
public:
    void OnLateFrame() override;

private:
    void TakeNet();
    void Hit(glm::vec3 place);
    void Swing(float seconds);

    engine::Ptr<engine::MeshRenderer> net;
    std::vector<engine::MeshVertex> resting;
    engine::Ptr<engine::SceneObject> lastLight;
    glm::vec3 hit{0};
    float since = -1;  // the hit; below 0: it hangs still
    float lastDepth = 0;

    BOOST_DESCRIBE_CLASS(GoalNet, (engine::Component), (), (), ())
};

}  // namespace game
