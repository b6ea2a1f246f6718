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

// Inserts the copy before the graphic's own vertices, so the graphic is drawn over it.
void Shadow::AddCopy(UiMesh& mesh, std::size_t count, glm::vec2 offset) const {
    std::size_t own = mesh.vertices.size() - count;
    mesh.vertices.resize(mesh.vertices.size() + count);
    for (std::size_t i = 0; i < count; ++i) {
        UiVertex& copy = mesh.vertices[own + i];
        mesh.vertices[own + count + i] = copy;
        copy.position += glm::vec3(offset, 0);
        copy.color =
            engine::Color(Color.r, Color.g, Color.b, Color.a * (UsesGraphicAlpha ? copy.color.a : 1));
    }
}

void Shadow::Modify(UiMesh& mesh) { AddCopy(mesh, mesh.vertices.size(), Distance); }

void Outline::Modify(UiMesh& mesh) {
    std::size_t count = mesh.vertices.size();
    for (glm::vec2 side : {glm::vec2(1, 1), glm::vec2(1, -1), glm::vec2(-1, 1), glm::vec2(-1, -1)})
        AddCopy(mesh, count, Distance * side);
}

REGISTER_COMPONENT(Shadow)
REGISTER_COMPONENT(Outline)

}  // namespace engine
