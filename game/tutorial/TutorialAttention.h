#pragma once
#include "engine/core/SceneObject.h"

namespace game {

// What a page of a tutorial lights on a screen: a rectangle from the upper left corner of one object to the
// lower right corner of another, and where the finger points. The screen places them over its controls, one a
// page.
class TutorialAttention : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    ObjectPtr Left, Right;
    ObjectPtr Finger;  // may be absent
    ObjectPtr FingerMoveLeft, FingerMoveRight;
    ObjectPtr AllowLeft, AllowRight;  // the ends of an arrow

    BOOST_DESCRIBE_CLASS(TutorialAttention, (engine::Component),
                         (Left, Right, Finger, FingerMoveLeft, FingerMoveRight, AllowLeft, AllowRight), (),
                         ())
};

}  // namespace game
