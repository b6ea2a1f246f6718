#pragma once
#include <glm/gtc/quaternion.hpp>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// Joints that bend together towards what is looked at, from the last one up to the first.
struct BendingSegment {
    engine::Ptr<engine::SceneObject> FirstTransform, LastTransform;
    float ThresholdAngleDifference = 0;  // degrees that don't matter
    float BendingMultiplier = 0.6f;      // share of the rest
    float MaxAngleDifference = 30;       // the most that it stays behind
    float MaxBendingAngle = 80;
    float Responsiveness = 5;  // a second

    float AngleH = 0, AngleV = 0;
    glm::vec3 DirUp{0}, DeferenceLookDir{0}, ReferenceUpDir{0};
    std::vector<engine::Ptr<engine::SceneObject>> Chain;  // the last joint first
    std::vector<glm::quat> OrigRotations;                 // the same way round
};
BOOST_DESCRIBE_STRUCT(BendingSegment, (),
                      (FirstTransform, LastTransform, ThresholdAngleDifference, BendingMultiplier,
                       MaxAngleDifference, MaxBendingAngle, Responsiveness))

// Bends a figure's joints on top of its motion, so that the head looks at a point.
class HeadLookAtController : public engine::Component {
public:
    engine::Ptr<engine::SceneObject> RootNode;  // its own object without one
    std::vector<BendingSegment> Segments;
    glm::vec3 HeadLookVector{0, 0, 1}, HeadUpVector{0, 1, 0};  // in the root's space
    float Effect = 1;
    bool OverrideAnimation = false;  // the motion doesn't move these joints
    bool IsLookAtTarget = false;
    glm::vec3 LookAtTarget{0};

    static float AngleAroundAxis(glm::vec3 dirA, glm::vec3 dirB, glm::vec3 axis);

    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    void SetUp(BendingSegment& segment) const;
    void Bend(BendingSegment& segment) const;

    BOOST_DESCRIBE_CLASS(HeadLookAtController, (engine::Component),
                         (RootNode, Segments, HeadLookVector, HeadUpVector, Effect, OverrideAnimation,
                          IsLookAtTarget),
                         (), ())
};

}  // namespace game
