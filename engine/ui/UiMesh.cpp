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

void UiMesh::AddQuad(const Box& place, const Box& uv, Color color, int texture) {
    auto add = [&](float x, float y, float u, float v) {
        vertices.push_back({{x, y, 0}, {u, v}, color, texture});
    };
    add(place.min.x, place.min.y, uv.min.x, uv.min.y);
    add(place.min.x, place.max.y, uv.min.x, uv.max.y);
    add(place.max.x, place.max.y, uv.max.x, uv.max.y);
    add(place.max.x, place.min.y, uv.max.x, uv.min.y);
}

void UiPiece::Cut(const glm::vec4& plane) {
    std::array<float, 16> side;
    bool anyOut = false;
    for (int i = 0; i < count; ++i) {
        side[i] = glm::dot(glm::vec3(plane), corners[i].position) + plane.w;
        anyOut |= side[i] < 0;
    }
    if (!anyOut) return;
    UiPiece kept;
    for (int i = 0; i < count; ++i) {
        int next = (i + 1) % count;
        const UiVertex &a = corners[i], &b = corners[next];
        if (side[i] >= 0) kept.corners[kept.count++] = a;
        if ((side[i] >= 0) == (side[next] >= 0) || kept.count == 16) continue;
        float share = side[i] / (side[i] - side[next]);
        kept.corners[kept.count++] = {glm::mix(a.position, b.position, share), glm::mix(a.uv, b.uv, share),
                                      Color(glm::mix(glm::vec4(a.color), glm::vec4(b.color), share)),
                                      a.texture};
    }
    if (kept.count < 3) kept.count = 0;
    *this = kept;
}

}  // namespace engine
