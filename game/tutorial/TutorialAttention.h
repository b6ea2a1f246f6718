#pragma once
#include "engine/core/SceneObject.h"

namespace game {

// Marks the area that a tutorial page highlights, from the upper left corner of `Left` to the lower right
// corner of `Right`. If one of them is null, the corner of this object is used instead. Place this object
// inside the highlighted control, so it moves with the control.
class TutorialAttention : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    ObjectPtr Left, Right;

    ObjectPtr Finger;  // optional position of the pointing finger
    // If these are set, the pointing finger moves repeatedly from FingerMoveRight to FingerMoveLeft.
    ObjectPtr FingerMoveLeft, FingerMoveRight;

    BOOST_DESCRIBE_CLASS(TutorialAttention, (engine::Component),
                         (Left, Right, Finger, FingerMoveLeft, FingerMoveRight), (), ())
};

}  // namespace game
