#include "engine/core/Event.h"

namespace engine {

void BoundHandlers::InvokeBound(std::span<const Argument> arguments) const {
    auto running = bindings;
    for (const Binding& b : running) {
        if (!b.target) continue;
        if (std::holds_alternative<std::monostate>(b.fixedArgument))
            b.handler->invoke(*b.target, arguments);
        else
            b.handler->invoke(*b.target, {&b.fixedArgument, 1});
    }
}

}  // namespace engine
