#pragma once
#include <vector>

#include "engine/core/SceneObject.h"

namespace game {

// Base of everything that pops up over a screen.
class Dialog : public engine::Component {
public:
    static inline std::vector<engine::Ptr<engine::SceneObject>> DialogObjects;  // the open ones, oldest first
};

}  // namespace game
