#include "engine/ui/Shadow.h"

#include "engine/core/Register.h"

namespace engine {

void Shadow::SetColor(engine::Color color) {
    Color = color;
    Refresh();
}

void Shadow::SetDistance(glm::vec2 distance) {
    Distance = distance;
    Refresh();
}

void Shadow::SetUsesGraphicAlpha(bool value) {
    UsesGraphicAlpha = value;
    Refresh();
}

// The graphic's own vertices are the last ones in the mesh. Inserts the copy before them, so the graphic is
// drawn over it.
void Shadow::AddCopy(UiMesh& mesh, std::size_t vertexCount, glm::vec2 offset) const {
    std::vector<UiVertex> copy(mesh.vertices.end() - vertexCount, mesh.vertices.end());
    for (UiVertex& vertex : copy) {
        vertex.position += glm::vec3(offset, 0);
        const float opacity = UsesGraphicAlpha ? vertex.color.a : 1;
        vertex.color = engine::Color(Color.r, Color.g, Color.b, Color.a * opacity);
    }
    mesh.vertices.insert(mesh.vertices.end() - vertexCount, copy.begin(), copy.end());
}

void Shadow::Modify(UiMesh& mesh) { AddCopy(mesh, mesh.vertices.size(), Distance); }

void Outline::Modify(UiMesh& mesh) {
    const std::size_t vertexCount = mesh.vertices.size();
    for (glm::vec2 side : {glm::vec2(1, 1), glm::vec2(1, -1), glm::vec2(-1, 1), glm::vec2(-1, -1)})
        AddCopy(mesh, vertexCount, Distance * side);
}

REGISTER_COMPONENT(Shadow)
REGISTER_COMPONENT(Outline)

}  // namespace engine
