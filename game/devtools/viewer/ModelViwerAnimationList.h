#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// The animations that can be selected in the model viewer.
class ModelViwerAnimationList : public engine::Component {
public:
    std::vector<std::string> AnimationList;  // frequently used animations

    std::vector<std::string> FootballerAnimationList() const;  // returns AnimationList, then all others

private:
    BOOST_DESCRIBE_CLASS(ModelViwerAnimationList, (engine::Component), (AnimationList), (), ())
};

}  // namespace game
