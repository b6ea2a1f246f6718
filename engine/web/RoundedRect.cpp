/*
 * Turns a rectangle with elliptical corners into quads appended to a UiMesh. Outline gives 24
 * points, six per corner, each with a blur vector. Fill covers the area inside them, while
 * DrawBorders spans the strip between this outline and that of InnerEdge, asking SideAt which
 * border each segment belongs to. The methods share the numbering of the points, so the two
 * outlines can be paired index by index, and a change to their order or number affects them all.
 */
#include "engine/web/RoundedRect.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <numbers>

namespace engine {
namespace {

// Adds a quad whose first two corners have the given colour. At the other two, its opacity is multiplied by
// `endOpacity`.
void AddStrip(UiMesh& mesh, const std::array<glm::vec2, 4>& corners, Color color, float endOpacity) {
    // The corners must go round the quad, so corners[2] adjoins corners[1]. Multiplying the alpha
    // keeps a translucent colour translucent at an endOpacity of 1.
    Color endColor = color;
    endColor.a *= endOpacity;
    mesh.vertices.push_back({.position = {corners[0], 0}, .color = color});
    mesh.vertices.push_back({.position = {corners[1], 0}, .color = color});
    mesh.vertices.push_back({.position = {corners[2], 0}, .color = endColor});
    mesh.vertices.push_back({.position = {corners[3], 0}, .color = endColor});
}

}  // namespace

bool RoundedRect::IsRound() const {
    return std::ranges::any_of(radii, [](glm::vec2 radius) { return radius.x > 0 && radius.y > 0; });
}

std::array<RoundedRect::Point, 4 * RoundedRect::pointsPerCorner> RoundedRect::Outline() const {
    // The first direction is repeated at the end so that corner + 1 needs no wrap-around. Corner 0
    // turns from left to top, corner 3 from bottom to left.
    static constexpr glm::vec2 directions[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    const glm::vec2 corners[] = {min, {max.x, min.y}, max, {min.x, max.y}};
    std::array<Point, 4 * pointsPerCorner> points;
    for (int corner = 0; corner < 4; ++corner) {
        // The corner is a quarter of an ellipse, whose ends lie in these directions from its centre.
        const glm::vec2 startDirection = directions[corner];
        const glm::vec2 endDirection = directions[corner + 1];
        const glm::vec2 inwards = -(startDirection + endDirection);
        const glm::vec2 center = corners[corner] + inwards * radii[corner];
        for (int i = 0; i < pointsPerCorner; ++i) {
            // Dividing by one less than the number of points makes the last one reach 90 degrees:
            // 0, 18, 36, 54, 72, 90.
            const float angle = std::numbers::pi_v<float> / 2 * i / (pointsPerCorner - 1);
            const glm::vec2 direction = startDirection * std::cos(angle) + endDirection * std::sin(angle);
            // This is nearly half a pixel around 45 degrees and falls to about 0 at both ends,
            // where the curve meets the straight edges. A square corner gets 0 and stays sharp.
            const float blur = radii[corner].x > 0 ? std::sin(2 * angle) / 2 : 0;
            points[corner * pointsPerCorner + i] = {center + direction * radii[corner], direction * blur};
        }
    }
    return points;
}

RoundedRect RoundedRect::InnerEdge(const std::array<Side, 4>& sides) const {
    const auto& [left, top, right, bottom] = sides;
    const glm::vec2 widthsAtCorners[] = {
        {left.width, top.width},
        {right.width, top.width},
        {right.width, bottom.width},
        {left.width, bottom.width},
    };
    RoundedRect edge{.min = min + widthsAtCorners[0], .max = max - widthsAtCorners[2]};
    // A radius of 10 behind a border of 4 leaves 6. Behind a border of 12 it leaves 0, and the six
    // inner points coincide in a square corner.
    for (int i = 0; i < 4; ++i) edge.radii[i] = glm::max(radii[i] - widthsAtCorners[i], glm::vec2(0));
    return edge;
}

// Each corner is divided equally between the two adjacent sides. If one of them has no width, the whole
// corner belongs to the other.
const RoundedRect::Side& RoundedRect::SideAt(std::size_t pointIndex, const std::array<Side, 4>& sides) {
    const std::size_t corner = pointIndex / pointsPerCorner;
    const std::size_t pointInCorner = pointIndex % pointsPerCorner;
    const Side& sideBefore = sides[corner];
    const Side& sideAfter = sides[(corner + 1) % 4];
    const bool isEndOfCorner = pointInCorner == pointsPerCorner - 1;
    // The segment from the last point is the straight edge to the next corner. It belongs to
    // sideAfter even at width 0, or the neighbouring border would be drawn along it.
    if (isEndOfCorner) return sideAfter;

    const bool isFirstHalf = pointInCorner < pointsPerCorner / 2;
    const Side& nearSide = isFirstHalf ? sideBefore : sideAfter;
    const Side& farSide = isFirstHalf ? sideAfter : sideBefore;
    return nearSide.width > 0 ? nearSide : farSide;
}

void RoundedRect::Fill(UiMesh& mesh, Color color, const TextureRef& image, UiMesh::Box imageArea) const {
    const int texture = mesh.AddTexture(image);
    auto addVertex = [&](glm::vec2 position, float opacity = 1) {
        Color fadedColor = color;
        fadedColor.a *= opacity;
        // With an area from x = 0 to 200, a position of 50 gets a u of 0.25. Without an image the
        // area isn't read, so its default will do.
        const glm::vec2 uv =
            image ? (position - imageArea.min) / (imageArea.max - imageArea.min) : glm::vec2(0);
        mesh.vertices.push_back({{position, 0}, uv, fadedColor, texture});
    };
    if (!IsRound()) {
        addVertex({min.x, max.y});
        addVertex(min);
        addVertex({max.x, min.y});
        addVertex(max);
        return;
    }

    // Fill the opaque area with a fan of quads around the first point. The last quad ends at the last point,
    // because the number of points is even.
    const auto points = Outline();
    auto innerPoint = [&](std::size_t i) { return points[i].position - points[i].blur; };
    auto outerPoint = [&](std::size_t i) { return points[i].position + points[i].blur; };
    // With 24 points, i runs from 1 to 21, which makes 11 quads. The last one uses the points 0,
    // 21, 22 and 23.
    for (std::size_t i = 1; i + 2 < points.size(); i += 2) {
        addVertex(innerPoint(0));
        addVertex(innerPoint(i));
        addVertex(innerPoint(i + 1));
        addVertex(innerPoint(i + 2));
    }

    // Fade out the rounded corners.
    for (std::size_t i = 0; i < points.size(); ++i) {
        const std::size_t next = (i + 1) % points.size();
        if (points[i].blur == glm::vec2(0) && points[next].blur == glm::vec2(0)) continue;
        addVertex(innerPoint(i));
        addVertex(innerPoint(next));
        addVertex(outerPoint(next), 0);
        addVertex(outerPoint(i), 0);
    }
}

void RoundedRect::DrawBorders(UiMesh& mesh, const std::array<Side, 4>& sides) const {
    const auto outerEdge = Outline();
    const auto innerEdge = InnerEdge(sides).Outline();
    for (std::size_t i = 0; i < outerEdge.size(); ++i) {
        const Side& side = SideAt(i, sides);
        if (side.width <= 0) continue;

        const std::size_t next = (i + 1) % outerEdge.size();
        const Point& start = outerEdge[i];
        const Point& end = outerEdge[next];
        const glm::vec2 opaqueStart = start.position - start.blur;
        const glm::vec2 opaqueEnd = end.position - end.blur;
        const glm::vec2 transparentStart = start.position + start.blur;
        const glm::vec2 transparentEnd = end.position + end.blur;
        // The inner edge uses its plain positions, so only the outer edge fades. The opaque part
        // stops at the inner end of the blur, where the fading strip takes over.
        AddStrip(mesh, {innerEdge[i].position, innerEdge[next].position, opaqueEnd, opaqueStart}, side.color,
                 1);

        const bool isRounded = start.blur != glm::vec2(0) || end.blur != glm::vec2(0);
        if (isRounded)
            AddStrip(mesh, {opaqueStart, opaqueEnd, transparentEnd, transparentStart}, side.color, 0);
    }
}

}  // namespace engine
