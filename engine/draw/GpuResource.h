#pragma once
#include <cstddef>
#include <memory>

#include "engine/draw/Renderer.h"

namespace engine {

// Base class for the OpenGL objects of a texture, mesh or buffer. These objects become invalid when their
// OpenGL context is destroyed, and must not be deleted after that.
struct GpuResource {
    const int contextId = Renderer::ContextId();
    bool IsAlive() const { return Renderer::IsReady() && contextId == Renderer::ContextId(); }
};

// Returns the GPU resource in `slot`. Creates a new one if the slot is empty or its OpenGL context has been
// destroyed.
template <class T>
T& EnsureGpuResource(std::shared_ptr<void>& slot) {
    auto* resource = static_cast<T*>(slot.get());
    if (!resource || !resource->IsAlive()) {
        slot = std::make_shared<T>();
        resource = static_cast<T*>(slot.get());
    }
    return *resource;
}

// OpenGL expects offsets into a buffer as pointers.
inline const void* BufferOffset(std::size_t bytes) { return reinterpret_cast<const void*>(bytes); }

}  // namespace engine
