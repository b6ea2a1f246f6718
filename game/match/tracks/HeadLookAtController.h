#pragma once
#include <glm/gtc/quaternion.hpp>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// A chain of joints, for example from the chest to the head, that bend together to look at a target.
struct BendingSegment {
    engine::Ptr<engine::SceneObject> FirstTransform, LastTransform;
    float ThresholdAngleDifference = 0;  // smaller angles to the target are ignored; in degrees
    // The joints bend by this fraction of the angle to the target, after ThresholdAngleDifference has been
    // subtracted from the angle.
    float BendingMultiplier = 0.6f;
    float MaxAngleDifference = 30;  // maximum angle between the head's direction and the target, in degrees
    // Maximum angle by which all joints together can bend, in degrees. Takes precedence over
    // MaxAngleDifference.
    float MaxBendingAngle = 80;
    float Responsiveness = 5;  // rate at which the joints approach their target angle, per second

    float AngleH = 0, AngleV = 0;  // current horizontal and vertical bend, in degrees
    glm::vec3 DirUp{0};            // current up direction of the head
    // Look and up direction of the head before it is turned. All directions are relative to the parent of
    // FirstTransform.
    glm::vec3 DeferenceLookDir{0}, ReferenceUpDir{0};
    std::vector<engine::Ptr<engine::SceneObject>> Chain;  // joints from LastTransform up to FirstTransform
    std::vector<glm::quat> OrigRotations;                 // initial local rotation of each joint in Chain
};
BOOST_DESCRIBE_STRUCT(BendingSegment, (),
                      (FirstTransform, LastTransform, ThresholdAngleDifference, BendingMultiplier,
                       MaxAngleDifference, MaxBendingAngle, Responsiveness))

// Bends the joints of an animated figure so that its head looks at a point.
class HeadLookAtController : public engine::Component {
public:
    engine::Ptr<engine::SceneObject> RootNode;  // root of the figure; if null, the object of this component
    std::vector<BendingSegment> Segments;
    // Forward and up directions of the head before it is turned, in the local space of RootNode.
    glm::vec3 HeadLookVector{0, 0, 1}, HeadUpVector{0, 1, 0};
    float Effect = 1;
    bool OverrideAnimation = false;  // ignores the animation of the joints in Segments
    bool IsLookAtTarget = false;
    glm::vec3 LookAtTarget{0};

    // Returns the angle between two directions, measured around `axis`, in degrees.
    static float AngleAroundAxis(glm::vec3 dirA, glm::vec3 dirB, glm::vec3 axis);

    void OnFirstFrame() override;
    void OnLateFrame() override;

private:
    // The direction to the target relative to the initial direction of the head, in degrees.
    struct LookAngles {
        float horizontal = 0, vertical = 0;
    };

    void SetUp(BendingSegment& segment) const;
    LookAngles AnglesToTarget(const BendingSegment& segment) const;
    void Bend(BendingSegment& segment) const;
    void RotateJoints(const BendingSegment& segment, glm::vec3 lookDirection) const;

    BOOST_DESCRIBE_CLASS(HeadLookAtController, (engine::Component),
                         (RootNode, Segments, HeadLookVector, HeadUpVector, Effect, OverrideAnimation,
                          IsLookAtTarget),
                         (), ())
};

}  // namespace game
