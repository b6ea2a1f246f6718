#pragma once
#include "engine/core/SceneObject.h"

namespace game {

// Marks the area that a tutorial page highlights. The area extends from the upper left corner of `Left` to
// the lower right corner of `Right`. If one of them is null, this object is used instead. This object should
// be a child of the explained control, so that it moves with the control.
class TutorialAttention : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    ObjectPtr Left, Right;

    // Optional position of the pointing finger. If the finger should move from right to left instead, set
    // both ends of its movement.
    ObjectPtr Finger;
    ObjectPtr FingerMoveLeft, FingerMoveRight;

    BOOST_DESCRIBE_CLASS(TutorialAttention, (engine::Component),
                         (Left, Right, Finger, FingerMoveLeft, FingerMoveRight), (), ())
};

}  // namespace game
