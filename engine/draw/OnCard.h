#pragma once
#include <memory>

#include "engine/draw/Renderer.h"

namespace engine {

// What the card holds of a texture, a mesh, a buffer. It is of no use, and mustn't be freed, once the card's
// context has ended: then a new one is made.
struct OnCard {
    const int context = Renderer::Context();
    bool IsAlive() const { return Renderer::IsReady() && context == Renderer::Context(); }
};

template <class T>
T& CopyOnCard(std::shared_ptr<void>& slot) {
    auto* copy = static_cast<T*>(slot.get());
    if (!copy || !copy->IsAlive()) slot = std::make_shared<T>(), copy = static_cast<T*>(slot.get());
    return *copy;
}

}  // namespace engine
