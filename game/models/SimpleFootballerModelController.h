#pragma once
#include "engine/core/Component.h"

namespace game {

// Builds and dresses a footballer's model.
class SimpleFootballerModelController : public engine::Component {
public:
    static inline bool IsMatchMode = false;  // models are built for the match
};

}  // namespace game
