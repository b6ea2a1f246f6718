#pragma once
#include "engine/core/Component.h"

namespace game {

// Makes a button of the content one of the standard buttons, which all rest for a moment after any press.
class StandardButton : public engine::Component {
public:
    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(StandardButton, (engine::Component), (), (), ())
};

}  // namespace game
