#include "engine/ui/Gradient.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/core/Register.h"

namespace engine {

void Gradient::SetColors(Color top, Color bottom, Color left, Color right) {
    Top = top;
    Bottom = bottom;
    Left = left;
    Right = right;
    Refresh();
}

void Gradient::SetOffsets(float vertical, float horizontal) {
    VerticalOffset = vertical;
    HorizontalOffset = horizontal;
    Refresh();
}

void Gradient::Modify(UiMesh& mesh) {
    if (mesh.vertices.empty()) return;
    glm::vec3 min = mesh.vertices[0].position, max = min;
    for (const UiVertex& vertex : mesh.vertices) {
        min = glm::min(min, vertex.position);
        max = glm::max(max, vertex.position);
    }
    glm::vec3 size = glm::max(max - min, glm::vec3(1e-6f));
    for (UiVertex& vertex : mesh.vertices) {
        glm::vec3 relative = (vertex.position - min) / size;
        float up = std::clamp(relative.y + VerticalOffset, 0.0f, 1.0f);
        float right = std::clamp(relative.x + HorizontalOffset, 0.0f, 1.0f);
        vertex.color = Color(glm::vec4(vertex.color) * glm::mix(glm::vec4(Bottom), glm::vec4(Top), up) *
                             glm::mix(glm::vec4(Left), glm::vec4(Right), right));
    }
}

REGISTER_COMPONENT(Gradient)

}  // namespace engine
