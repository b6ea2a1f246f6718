#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// The list of animations in the model viewer. Frequently used animations are at the top.
class ModelViwerAnimationList : public engine::Component {
public:
    std::vector<std::string> AnimationList;

    std::vector<std::string> FootballerAnimationList() const;

private:
    BOOST_DESCRIBE_CLASS(ModelViwerAnimationList, (engine::Component), (AnimationList), (), ())
};

}  // namespace game
