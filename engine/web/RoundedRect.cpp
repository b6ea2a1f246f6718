#include "engine/web/RoundedRect.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <numbers>

namespace engine {

bool RoundedRect::IsRound() const {
    return std::ranges::any_of(radii, [](glm::vec2 radius) { return radius.x > 0 && radius.y > 0; });
}

std::array<RoundedRect::Point, 4 * RoundedRect::pointsPerCorner> RoundedRect::Outline() const {
    static constexpr glm::vec2 directions[] = {{-1, 0}, {0, -1}, {1, 0}, {0, 1}, {-1, 0}};
    const glm::vec2 corners[] = {min, {max.x, min.y}, max, {min.x, max.y}};
    std::array<Point, 4 * pointsPerCorner> points;
    for (int corner = 0; corner < 4; ++corner) {
        glm::vec2 inwards = -(directions[corner] + directions[corner + 1]),
                  center = corners[corner] + inwards * radii[corner];
        for (int i = 0; i < pointsPerCorner; ++i) {
            float angle = std::numbers::pi_v<float> / 2 * i / (pointsPerCorner - 1);
            glm::vec2 direction =
                directions[corner] * std::cos(angle) + directions[corner + 1] * std::sin(angle);
            float blur = radii[corner].x > 0 ? std::sin(2 * angle) / 2 : 0;
            points[corner * pointsPerCorner + i] = {center + direction * radii[corner], direction * blur};
        }
    }
    return points;
}

void RoundedRect::Fill(UiMesh& mesh, Color color, const TextureRef& image, UiMesh::Box imageArea) const {
    int texture = mesh.AddTexture(image);
    auto add = [&](glm::vec2 at, float opacity = 1) {
        Color fadedColor = color;
        fadedColor.a *= opacity;
        glm::vec2 uv = image ? (at - imageArea.min) / (imageArea.max - imageArea.min) : glm::vec2(0);
        mesh.vertices.push_back({{at, 0}, uv, fadedColor, texture});
    };
    if (!IsRound()) {
        add({min.x, max.y});
        add(min);
        add({max.x, min.y});
        add(max);
        return;
    }
    auto points = Outline();
    auto inside = [&](std::size_t i) { return points[i].at - points[i].blur; };
    for (std::size_t i = 1; i + 1 < points.size(); i += 2) {
        add(inside(0));
        add(inside(i));
        add(inside(i + 1));
        add(inside(std::min(i + 2, points.size() - 1)));
    }
    for (std::size_t i = 0; i < points.size(); ++i) {
        std::size_t next = (i + 1) % points.size();
        if (points[i].blur == glm::vec2(0) && points[next].blur == glm::vec2(0)) continue;
        add(inside(i));
        add(inside(next));
        add(points[next].at + points[next].blur, 0);
        add(points[i].at + points[i].blur, 0);
    }
}

void RoundedRect::DrawBorders(UiMesh& mesh, const std::array<Side, 4>& sides) const {
    const glm::vec2 low(sides[0].width, sides[1].width), high(sides[2].width, sides[3].width);
    RoundedRect innerEdge{min + low, max - high, radii};
    const glm::vec2 widths[] = {low, {high.x, low.y}, high, {low.x, high.y}};
    for (int i = 0; i < 4; ++i) innerEdge.radii[i] = glm::max(radii[i] - widths[i], glm::vec2(0));
    auto outer = Outline(), inner = innerEdge.Outline();
    // Returns the side that a point of the outline belongs to. Each corner is divided equally between the two
    // adjacent sides. If one of them has no width, the whole corner belongs to the other.
    auto sideAt = [&](std::size_t i) -> const Side& {
        std::size_t before = i / pointsPerCorner, after = (before + 1) % 4;
        if (i % pointsPerCorner == pointsPerCorner - 1) return sides[after];
        bool isFirst = i % pointsPerCorner < pointsPerCorner / 2;
        const Side &near = sides[isFirst ? before : after], &far = sides[isFirst ? after : before];
        return near.width > 0 ? near : far;
    };
    for (std::size_t i = 0; i < outer.size(); ++i) {
        const Side& side = sideAt(i);
        if (side.width <= 0) continue;
        std::size_t next = (i + 1) % outer.size();
        auto addStrip = [&](glm::vec2 a, glm::vec2 b, glm::vec2 c, glm::vec2 d, float opacity) {
            Color fadedColor = side.color;
            fadedColor.a *= opacity;
            for (auto [at, color] :
                 {std::pair(a, side.color), {b, side.color}, {c, fadedColor}, {d, fadedColor}})
                mesh.vertices.push_back({{at, 0}, {}, color, -1});
        };
        glm::vec2 from = outer[i].at - outer[i].blur, to = outer[next].at - outer[next].blur;
        addStrip(inner[i].at, inner[next].at, to, from, 1);
        if (outer[i].blur != glm::vec2(0) || outer[next].blur != glm::vec2(0))
            addStrip(from, to, outer[next].at + outer[next].blur, outer[i].at + outer[i].blur, 0);
    }
}

}  // namespace engine
