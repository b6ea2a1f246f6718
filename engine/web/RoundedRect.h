#pragma once
#include <array>
#include <glm/vec2.hpp>

#include "engine/ui/UiMesh.h"

namespace engine {

// A rectangle with optionally rounded, antialiased corners. Positions are in pixels, with Y down.
struct RoundedRect {
    glm::vec2 min{0}, max{0};
    std::array<glm::vec2, 4> radii{};  // top left, top right, bottom right, bottom left

    // Fills the rectangle with a colour or an image. The image is stretched to `imageArea` and clipped to the
    // rectangle.
    void Fill(UiMesh& mesh, Color color, const TextureRef& image = nullptr, UiMesh::Box imageArea = {}) const;

    // Draws the borders (left, top, right, bottom), each with its own width and colour.
    struct Side {
        float width = 0;
        Color color;
    };
    void DrawBorders(UiMesh& mesh, const std::array<Side, 4>& sides) const;

private:
    static constexpr int pointsPerCorner = 6;
    // A point on the outline. For antialiasing, rounded corners fade out from `position - blur` to
    // `position + blur`. On straight edges, `blur` is 0.
    struct Point {
        glm::vec2 position, blur;
    };
    std::array<Point, 4 * pointsPerCorner> Outline() const;  // clockwise from the top left corner
    bool IsRound() const;
    RoundedRect InnerEdge(const std::array<Side, 4>& sides) const;  // the inner edge of the borders
    // Returns the border that begins at a point of the outline and extends to the next point.
    static const Side& SideAt(std::size_t pointIndex, const std::array<Side, 4>& sides);
};

}  // namespace engine
