#include "engine/ui/UiMesh.h"

#include <algorithm>
#include <glm/geometric.hpp>

namespace engine {

int UiMesh::AddTexture(const TextureRef& texture) {
    if (!texture) return -1;
    auto found = std::find(textures.begin(), textures.end(), texture);
    if (found == textures.end()) found = textures.insert(found, texture);
    return static_cast<int>(found - textures.begin());
}

void UiMesh::AddQuad(const Box& area, const Box& uv, Color color, int texture) {
    auto add = [&](float x, float y, float u, float v) {
        vertices.push_back({{x, y, 0}, {u, v}, color, texture});
    };
    add(area.min.x, area.min.y, uv.min.x, uv.min.y);
    add(area.min.x, area.max.y, uv.min.x, uv.max.y);
    add(area.max.x, area.max.y, uv.max.x, uv.max.y);
    add(area.max.x, area.min.y, uv.max.x, uv.min.y);
}

void UiPolygon::Clip(const glm::vec4& plane) {
    std::array<float, 16> side;
    bool isPartlyOutside = false;
    for (int i = 0; i < count; ++i) {
        side[i] = glm::dot(glm::vec3(plane), vertices[i].position) + plane.w;
        isPartlyOutside |= side[i] < 0;
    }
    if (!isPartlyOutside) return;
    UiPolygon clipped;
    auto add = [&clipped](const UiVertex& vertex) {
        if (clipped.count < static_cast<int>(clipped.vertices.size()))
            clipped.vertices[clipped.count++] = vertex;
    };
    for (int i = 0; i < count; ++i) {
        int next = (i + 1) % count;
        const UiVertex &a = vertices[i], &b = vertices[next];
        if (side[i] >= 0) add(a);
        if ((side[i] >= 0) == (side[next] >= 0)) continue;
        float fraction = side[i] / (side[i] - side[next]);
        add({glm::mix(a.position, b.position, fraction), glm::mix(a.uv, b.uv, fraction),
             Color(glm::mix(glm::vec4(a.color), glm::vec4(b.color), fraction)), a.texture});
    }
    if (clipped.count < 3) clipped.count = 0;
    *this = clipped;
}

}  // namespace engine
