#pragma once
#include "engine/draw/MeshRenderer.h"

namespace game {

// A goal net that bulges where the ball hits it and swings back. The object's origin is on the goal line; the
// net is on its +z side.
class GoalNet : public engine::Component {
public:
    void OnLateFrame() override;

private:
    void CopyMesh();
    void Hit(glm::vec3 position);
    void Swing(float seconds);

    engine::Ptr<engine::MeshRenderer> net;
    std::vector<engine::MeshVertex> restVertices;
    engine::Ptr<engine::SceneObject> lastEffect;
    glm::vec3 hitPosition{0};
    float secondsSinceHit = -1;  // negative if the net is at rest
    float lastDepth = 0;         // how far the ball was behind the goal line in the previous frame

    BOOST_DESCRIBE_CLASS(GoalNet, (engine::Component), (), (), ())
};

}  // namespace game
