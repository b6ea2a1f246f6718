/*
 * Until the renderer is ready, this also answers false.
 */
#include "engine/draw/GraphicsCard.h"

#include "engine/draw/Renderer.h"

namespace engine {

bool HasGraphicsCard() { return Renderer::IsReady() && !Renderer::IsProcessor(); }

}  // namespace engine
