#include "engine/core/Event.h"

namespace engine {

void BoundHandlers::InvokeBound(std::span<const Argument> arguments) const {
    auto copy = bindings;  // needed because a handler may destroy the component that owns the event
    for (const Binding& binding : copy) {
        if (!binding.target) continue;
        const bool hasFixedArgument = !std::holds_alternative<std::monostate>(binding.fixedArgument);
        if (hasFixedArgument)
            binding.operation->invoke(*binding.target, {&binding.fixedArgument, 1});
        else
            binding.operation->invoke(*binding.target, arguments);
    }
}

}  // namespace engine
