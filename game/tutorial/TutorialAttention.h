#pragma once
#include "engine/core/SceneObject.h"

namespace game {

// The area that a tutorial page highlights, from the upper left corner of `Left` to the lower right corner of
// `Right`. If one of them is null, this object is used instead. Make it a child of the explained control, so
// that it follows the layout.
class TutorialAttention : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    ObjectPtr Left, Right;
    ObjectPtr Finger;                           // position of the pointing finger; optional
    ObjectPtr FingerMoveLeft, FingerMoveRight;  // or both ends of the finger's movement, from right to left

    BOOST_DESCRIBE_CLASS(TutorialAttention, (engine::Component),
                         (Left, Right, Finger, FingerMoveLeft, FingerMoveRight), (), ())
};

}  // namespace game
