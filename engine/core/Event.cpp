#include "engine/core/Event.h"

namespace engine {

void BoundHandlers::InvokeBound(std::span<const Argument> arguments) const {
    auto copy = bindings;  // needed because a handler may destroy the component that owns the event
    for (const Binding& b : copy) {
        if (!b.target) continue;
        if (std::holds_alternative<std::monostate>(b.fixedArgument))
            b.handler->invoke(*b.target, arguments);
        else
            b.handler->invoke(*b.target, {&b.fixedArgument, 1});
    }
}

}  // namespace engine
