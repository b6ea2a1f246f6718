#pragma once
#include "engine/core/Component.h"

namespace game {

// Shows or hides an object each time its button is pressed.
class WrapperContentsOnOffButton : public engine::Component {
public:
    engine::Ptr<engine::SceneObject> TargetObject;

    void ToggleObject() { TargetObject->SetActive(!TargetObject->ActiveSelf()); }

    BOOST_DESCRIBE_CLASS(WrapperContentsOnOffButton, (engine::Component), (TargetObject, ToggleObject), (),
                         ())
};

}  // namespace game
