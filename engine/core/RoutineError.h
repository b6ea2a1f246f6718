#pragma once
#include <functional>

namespace engine {

class Component;

// Called when a routine, or one nested in it, has ended with an error. `owner` is the component that started
// the routine.
inline std::function<void(Component& owner)> OnRoutineError;

}  // namespace engine
