#pragma once
#include "engine/core/SceneObject.h"

namespace game {

// Marks the area that a tutorial page highlights. The area extends from the upper left corner of `Left` to
// the lower right corner of `Right`. Each of them defaults to this object if null. This object should be a
// child of the highlighted control, so that it moves with the control.
class TutorialAttention : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    ObjectPtr Left, Right;

    // Optional: a fixed position for the pointing finger (`Finger`), or both ends of its movement from right
    // to left.
    ObjectPtr Finger;
    ObjectPtr FingerMoveLeft, FingerMoveRight;

    BOOST_DESCRIBE_CLASS(TutorialAttention, (engine::Component),
                         (Left, Right, Finger, FingerMoveLeft, FingerMoveRight), (), ())
};

}  // namespace game
