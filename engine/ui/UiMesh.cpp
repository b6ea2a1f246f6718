/*
 * Builds the quads of UI meshes and cuts convex polygons at planes. The index from AddTexture goes
 * into all four vertices of a quad. Clip measures each vertex's distance from the plane, then
 * walks the edges and collects the kept and cut vertices through AddVertex.
 */
#include "engine/ui/UiMesh.h"

#include <algorithm>
#include <glm/geometric.hpp>

namespace engine {
namespace {

// Interpolates between two vertices of the same polygon.
UiVertex Mix(const UiVertex& a, const UiVertex& b, float fraction) {
    return {
        .position = glm::mix(a.position, b.position, fraction),
        .uv = glm::mix(a.uv, b.uv, fraction),
        .color = Color(glm::mix(glm::vec4(a.color), glm::vec4(b.color), fraction)),
        .texture = a.texture,
    };
}

}  // namespace

int UiMesh::AddTexture(const TextureRef& texture) {
    if (!texture) return noTexture;
    auto found = std::find(textures.begin(), textures.end(), texture);
    // Inserting may reallocate the vector, so the iterator that insert returns replaces the old
    // one.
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
    std::array<float, 16> distances;  // distances of the vertices from the plane; negative: outside
    bool isPartlyOutside = false;
    for (int i = 0; i < count; ++i) {
        distances[i] = glm::dot(glm::vec3(plane), vertices[i].position) + plane.w;
        isPartlyOutside |= distances[i] < 0;
    }
    if (!isPartlyOutside) return;

    UiPolygon clipped;
    for (int i = 0; i < count; ++i) {
        const int next = (i + 1) % count;
        const bool isInside = distances[i] >= 0, isNextInside = distances[next] >= 0;
        if (isInside) clipped.AddVertex(vertices[i]);
        // Past this line exactly one distance is negative, so the divisor below can't be zero.
        // Distances of 3 and -1 give 3 / (3 + 1) = 0.75, a cut three quarters of the way to the
        // next vertex.
        if (isInside == isNextInside) continue;

        // The edge crosses the plane, so it is cut at their intersection.
        const float fraction = distances[i] / (distances[i] - distances[next]);
        clipped.AddVertex(Mix(vertices[i], vertices[next], fraction));
    }
    // Fewer than three vertices enclose no area, so the polygon becomes empty.
    if (clipped.count < 3) clipped.count = 0;
    *this = clipped;
}

void UiPolygon::AddVertex(const UiVertex& vertex) {
    if (count == static_cast<int>(vertices.size())) return;
    vertices[count] = vertex;
    ++count;
}

}  // namespace engine
