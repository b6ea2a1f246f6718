/*
 * Before the renderer is ready, the answer is false too.
 */
#include "engine/draw/Gpu.h"

#include "engine/draw/Renderer.h"

namespace engine {

bool HasGpu() { return Renderer::IsReady() && !Renderer::IsSoftware(); }

}  // namespace engine
