#pragma once
#include "engine/core/SceneObject.h"

namespace game {

// What a page of a tutorial lights on a screen: its own rectangle, or that from the upper left corner of one
// object to the lower right corner of another. As a child of the control of which the page speaks it fits
// every screen.
class TutorialAttention : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    ObjectPtr Left, Right;
    ObjectPtr Finger;                           // where the finger points; may be absent
    ObjectPtr FingerMoveLeft, FingerMoveRight;  // or the ends of its way, which it goes from the right

    BOOST_DESCRIBE_CLASS(TutorialAttention, (engine::Component),
                         (Left, Right, Finger, FingerMoveLeft, FingerMoveRight), (), ())
};

}  // namespace game
