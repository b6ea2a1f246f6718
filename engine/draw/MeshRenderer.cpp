/*
 * Looks up the material for each mesh part, tints materials and keeps the list of enabled
 * renderers.
 */
#include "engine/draw/MeshRenderer.h"

#include "engine/core/Register.h"

namespace engine {
namespace {
std::vector<MeshRenderer*> renderers;
}

const MaterialRef& MeshRenderer::MaterialOf(int part) const {
    static const MaterialRef plain = std::make_shared<Material>();
    // A negative part turns into a huge unsigned index, so one bounds check catches it too.
    auto index = static_cast<std::size_t>(part);
    return index < Materials.size() && Materials[index] ? Materials[index] : plain;
}

void MeshRenderer::SetTint(Color tint) {
    // Materials are shared pointers: other renderers holding the same material change colour as
    // well.
    for (const MaterialRef& material : Materials)
        if (material) material->Tint = tint;
}

const std::vector<MeshRenderer*>& MeshRenderer::All() { return renderers; }
void MeshRenderer::OnEnabled() { renderers.push_back(this); }
void MeshRenderer::OnDisabled() { std::erase(renderers, this); }

REGISTER_COMPONENT(MeshRenderer)

}  // namespace engine
