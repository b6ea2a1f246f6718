#include "game/ui/design/GradientColor2.h"

#include <algorithm>
#include <glm/common.hpp>
#include <span>

#include "engine/core/Register.h"

namespace game {

void GradientColor2::Change(engine::Color& corner, engine::Color color) {
    if (corner == color) return;
    corner = color;
    Refresh();
}

// Multiplies the colour of each vertex by the colour of a corner. Vertices on the left edge use a left
// corner, all others a right corner. Vertices on the bottom edge use a bottom corner, all others a top
// corner.
void GradientColor2::Modify(engine::UiMesh& mesh) {
    constexpr std::size_t verticesPerGlyph = 4;
    const std::size_t count = mesh.vertices.size();
    const std::size_t partSize = m_splitTextGradient ? verticesPerGlyph : count;
    for (std::size_t start = 0; start < count; start += partSize) {
        std::span<engine::UiVertex> part(mesh.vertices.data() + start, std::min(partSize, count - start));
        glm::vec2 lowest(part.front().position);
        for (const auto& vertex : part) lowest = glm::min(lowest, glm::vec2(vertex.position));

        for (auto& vertex : part) {
            const bool isLeft = vertex.position.x == lowest.x, isBottom = vertex.position.y == lowest.y;
            const engine::Color& leftColor = isBottom ? m_colorLeftBottom : m_colorLeftTop;
            const engine::Color& rightColor = isBottom ? m_colorRightBottom : m_colorRightTop;
            vertex.color *= isLeft ? leftColor : rightColor;
        }
    }
}

REGISTER_COMPONENT(GradientColor2)

}  // namespace game
