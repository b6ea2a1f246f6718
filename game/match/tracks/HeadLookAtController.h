#pragma once
#include <glm/gtc/quaternion.hpp>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// A chain of joints that bend together towards the target.
struct BendingSegment {
    engine::Ptr<engine::SceneObject> FirstTransform, LastTransform;
    float ThresholdAngleDifference = 0;  // in degrees; smaller angles are ignored
    float BendingMultiplier = 0.6f;      // fraction of the remaining angle
    float MaxAngleDifference = 30;       // maximum remaining angle to the target, in degrees
    float MaxBendingAngle = 80;
    float Responsiveness = 5;  // per second

    float AngleH = 0, AngleV = 0;
    glm::vec3 DirUp{0}, DeferenceLookDir{0}, ReferenceUpDir{0};
    std::vector<engine::Ptr<engine::SceneObject>> Chain;  // from the last joint to the first
    std::vector<glm::quat> OrigRotations;                 // in the same order
};
BOOST_DESCRIBE_STRUCT(BendingSegment, (),
                      (FirstTransform, LastTransform, ThresholdAngleDifference, BendingMultiplier,
                       MaxAngleDifference, MaxBendingAngle, Responsiveness))

// Bends the joints of an animated figure so that its head looks at a point.
class HeadLookAtController : public engine::Component {
public:
    engine::Ptr<engine::SceneObject> RootNode;  // null: the component's own object
    std::vector<BendingSegment> Segments;
    glm::vec3 HeadLookVector{0, 0, 1}, HeadUpVector{0, 1, 0};  // in the root's space
    float Effect = 1;
    bool OverrideAnimation = false;  // ignores the animation of these joints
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
