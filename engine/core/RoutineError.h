#pragma once
#include <functional>

namespace engine {

class Component;

// Called when an error has ended a routine, or a step of one, with the component that owns it.
inline std::function<void(Component& owner)> OnRoutineError;

}  // namespace engine
