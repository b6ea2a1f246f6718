#pragma once
#include <array>
#include <glm/vec2.hpp>

#include "engine/ui/UiMesh.h"

namespace engine {

// A box whose corners may be round, with smooth edges there. In pixels, Y downwards.
struct RoundBox {
    glm::vec2 min{0}, max{0};
    std::array<glm::vec2, 4> radii{};  // top left, top right, bottom right, bottom left

    // With a picture, which lies over this place and may be larger than the box.
    void Fill(UiMesh& mesh, Color color, const TextureRef& picture = nullptr, UiMesh::Box place = {}) const;

    // Its edges, each with its width and colour: left, top, right, bottom.
    struct Side {
        float width = 0;
        Color color;
    };
    void Frame(UiMesh& mesh, const std::array<Side, 4>& sides) const;

private:
    static constexpr int steps = 6;  // points of a corner
    struct Point {
        glm::vec2 at, blur;  // half a pixel outwards where the edge is round
    };
    std::array<Point, 4 * steps> Outline() const;
    bool IsRound() const;
};

}  // namespace engine
