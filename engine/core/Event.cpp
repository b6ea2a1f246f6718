#include "engine/core/Event.h"

namespace engine {

void BoundHandlers::InvokeBound(std::span<const Argument> arguments) const {
    auto running = bound;
    for (const Bound& b : running) {
        if (!b.target) continue;
        if (std::holds_alternative<std::monostate>(b.fixed))
            b.handler->invoke(*b.target, arguments);
        else
            b.handler->invoke(*b.target, {&b.fixed, 1});
    }
}

}  // namespace engine
