#pragma once
#include <functional>

namespace engine {

class Component;

// Called when a routine, or one nested in it, has ended with an error.
inline std::function<void(Component& owner)> OnRoutineError;

}  // namespace engine
