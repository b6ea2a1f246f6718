#pragma once
#include <string>
#include <vector>

#include "engine/core/Component.h"

namespace game {

// The motions to choose from: the few that are looked at most, then every other one there is.
class ModelViwerAnimationList : public engine::Component {
public:
    std::vector<std::string> AnimationList;

    std::vector<std::string> FootballerAnimationList() const;

private:
    BOOST_DESCRIBE_CLASS(ModelViwerAnimationList, (engine::Component), (AnimationList), (), ())
};

}  // namespace game
