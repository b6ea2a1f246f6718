#include "engine/ui/Image.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/vec4.hpp>

#include "engine/core/Register.h"
#include "engine/ui/NineSlice.h"
#include "engine/ui/UiMesh.h"

namespace engine {

void Image::SetSprite(SpriteRef sprite) {
    if (Sprite == sprite) return;
    Sprite = std::move(sprite);
    Redraw();
    MarkSizeChanged();
}

void Image::SetKeepsAspect(bool value) {
    KeepsAspect = value;
    Redraw();
}

void Image::SetFill(FillMode fill, Side start, bool clockwise) {
    Fill = fill;
    FillStart = start;
    Clockwise = clockwise;
    Redraw();
}

void Image::SetFillAmount(float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (FillAmount == amount) return;
    FillAmount = amount;
    Redraw();
}

void Image::SetNativeSize() {
    if (Sprite) transform().SetSize(Sprite->size / Sprite->density);
}

LayoutSize Image::SizeAlong(int axis) const {
    if (!Sprite) return {};
    glm::vec4 border = Sprite->border;
    float edges = axis == 0 ? border.x + border.z : border.y + border.w;
    return {-1, (edges > 0 ? edges : Sprite->size[axis]) / Sprite->density, -1};
}

void Image::Build(UiMesh& mesh) const {
    if (Fill != FillMode::None && FillAmount <= 0) return;
    BuildUnclipped(mesh);
    if (Fill != FillMode::None && FillAmount < 1) ClipToFill(mesh);
}

void Image::BuildUnclipped(UiMesh& mesh) const {
    glm::vec2 min = transform().RectMin(), max = transform().RectMax();
    if (!Sprite) {
        // With KeepsAspect, draws nothing until there is a sprite that determines the aspect ratio.
        if (!KeepsAspect) mesh.AddQuad({min, max}, {}, Color, -1);
        return;
    }
    if (KeepsAspect && Sprite->size.x > 0 && Sprite->size.y > 0) {
        glm::vec2 size = max - min;
        glm::vec2 fittedSize = Sprite->size * std::min(size.x / Sprite->size.x, size.y / Sprite->size.y);
        min += (size - fittedSize) * transform().Pivot();
        max = min + fittedSize;
    }
    int texture = mesh.AddTexture(Sprite->texture);
    NineSlice(*Sprite, min, max)
        .ForCells([&](glm::vec2 low, glm::vec2 high, glm::vec2 uvLow, glm::vec2 uvHigh) {
            mesh.AddQuad({low, high}, {uvLow, uvHigh}, Color, texture);
        });
}

namespace {

// Clips the mesh `from`, and appends the part that is in front of all planes to the vertices in `to`.
void AddClipped(const UiMesh& from, std::initializer_list<glm::vec4> planes, std::vector<UiVertex>& to) {
    for (std::size_t i = 0; i < from.vertices.size(); i += 4) {
        UiPolygon piece;
        piece.count = 4;
        std::copy_n(from.vertices.begin() + i, 4, piece.vertices.begin());
        for (const glm::vec4& plane : planes) piece.Clip(plane);
        piece.ToQuads([&](const UiVertex& vertex) { to.push_back(vertex); });
    }
}

}  // namespace

void Image::ClipToFill(UiMesh& mesh) const {
    glm::vec2 min = transform().RectMin(), size = transform().Size();
    std::vector<UiVertex> clipped;
    if (Fill <= FillMode::FromTop) {
        const glm::vec2 directions[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
        glm::vec2 direction = directions[static_cast<int>(Fill) - static_cast<int>(FillMode::FromLeft)];
        glm::vec2 edge = min + size * (direction.x + direction.y < 0 ? FillAmount : 1 - FillAmount);
        AddClipped(mesh, {{direction, 0, -glm::dot(direction, edge)}}, clipped);
        mesh.vertices = std::move(clipped);
        return;
    }
    // A radial fill lies between two edges that meet at the pivot, like the hands of a clock. Angles start at
    // the bottom and increase clockwise.
    constexpr float quarterTurn = glm::half_pi<float>();
    int side = static_cast<int>(FillStart);
    float fullAngle = quarterTurn * (Fill == FillMode::Quarter ? 1 : Fill == FillMode::Half ? 2 : 4);
    glm::vec2 pivot(0.5f);
    float startAngle = quarterTurn * side;
    if (Fill == FillMode::Half) {
        const glm::vec2 sideCenters[] = {{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}};
        pivot = sideCenters[side];
        startAngle = quarterTurn * (side + 1);
    } else if (Fill == FillMode::Quarter) {
        const glm::vec2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        pivot = corners[side];
        startAngle = quarterTurn * (side + 2);
    }
    float filledAngle = fullAngle * FillAmount;
    if (!Clockwise) startAngle += fullAngle - filledAngle;
    glm::vec2 center = min + size * pivot;
    // Returns the clip plane for an edge of the fill. The fill is clockwise of the edge if sign is 1, and
    // anticlockwise if sign is -1.
    auto plane = [&](float angle, float sign) {
        glm::vec2 hand = glm::vec2(-std::sin(angle), -std::cos(angle)) * size;
        glm::vec2 normal = glm::vec2(hand.y, -hand.x) * sign;
        return glm::vec4(normal, 0, -glm::dot(normal, center));
    };
    float firstHalfAngle = std::min(filledAngle, quarterTurn * 2);
    AddClipped(mesh, {plane(startAngle, 1), plane(startAngle + firstHalfAngle, -1)}, clipped);
    if (filledAngle > firstHalfAngle)
        AddClipped(mesh, {plane(startAngle + firstHalfAngle, 1), plane(startAngle + filledAngle, -1)},
                   clipped);
    mesh.vertices = std::move(clipped);
}

REGISTER_COMPONENT(Image)

}  // namespace engine
