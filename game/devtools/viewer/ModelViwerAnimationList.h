#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// The animations that can be selected in the model viewer.
class ModelViwerAnimationList : public engine::Component {
public:
    std::vector<std::string> AnimationList;  // frequently used animations, listed first

    // Returns the names of all animations, beginning with those in AnimationList.
    std::vector<std::string> FootballerAnimationList() const;

private:
    BOOST_DESCRIBE_CLASS(ModelViwerAnimationList, (engine::Component), (AnimationList), (), ())
};

}  // namespace game
