/*
 * Tints the vertices of a mesh according to their position in the mesh's own bounding box, which
 * can differ from the element's rectangle. The setters store their values and call Refresh, while
 * Modify multiplies the vertex colours and leaves the positions alone.
 */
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

    const glm::vec3 size = glm::max(max - min, glm::vec3(1e-6f));  // avoids a division by zero
    for (UiVertex& vertex : mesh.vertices) {
        const glm::vec3 relative = (vertex.position - min) / size;  // from 0 to 1 along both axes
        // With an offset of 0.25, a vertex at half height gets 0.75, and one at three quarters or
        // higher gets the full top colour.
        const float topFraction = std::clamp(relative.y + VerticalOffset, 0.0f, 1.0f);
        const float rightFraction = std::clamp(relative.x + HorizontalOffset, 0.0f, 1.0f);
        const glm::vec4 verticalColor = glm::mix(glm::vec4(Bottom), glm::vec4(Top), topFraction);
        const glm::vec4 horizontalColor = glm::mix(glm::vec4(Left), glm::vec4(Right), rightFraction);
        vertex.color = Color(glm::vec4(vertex.color) * verticalColor * horizontalColor);
    }
}

REGISTER_COMPONENT(Gradient)

}  // namespace engine
