#include "engine/ui/Image.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/constants.hpp>
#include <glm/vec4.hpp>

#include "engine/core/Register.h"
#include "engine/ui/SpriteGrid.h"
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

void Image::SetFill(Filling fill, Side start, bool clockwise) {
    Fill = fill, FillStart = start, Clockwise = clockwise;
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
    if (Fill != Filling::None && FillAmount <= 0) return;
    BuildWhole(mesh);
    if (Fill != Filling::None && FillAmount < 1) CutToFill(mesh);
}

void Image::BuildWhole(UiMesh& mesh) const {
    glm::vec2 min = transform().RectMin(), max = transform().RectMax();
    if (!Sprite) {
        // A picture that isn't there is no plain area.
        if (!KeepsAspect) mesh.AddQuad({min, max}, {}, Color, -1);
        return;
    }
    if (KeepsAspect && Sprite->size.x > 0 && Sprite->size.y > 0) {
        glm::vec2 size = max - min;
        glm::vec2 shown = Sprite->size * std::min(size.x / Sprite->size.x, size.y / Sprite->size.y);
        min += (size - shown) * transform().Pivot();
        max = min + shown;
    }
    int texture = mesh.AddTexture(Sprite->texture);
    SpriteGrid(*Sprite, min, max)
        .ForCells([&](glm::vec2 low, glm::vec2 high, glm::vec2 uvLow, glm::vec2 uvHigh) {
            mesh.AddQuad({low, high}, {uvLow, uvHigh}, Color, texture);
        });
}

namespace {

// Adds the part of each quad that lies on the inner side of all planes.
void AddCut(const UiMesh& from, std::initializer_list<glm::vec4> planes, std::vector<UiVertex>& to) {
    for (std::size_t i = 0; i < from.vertices.size(); i += 4) {
        UiPiece piece;
        piece.count = 4;
        std::copy_n(from.vertices.begin() + i, 4, piece.corners.begin());
        for (const glm::vec4& plane : planes) piece.Cut(plane);
        piece.ToQuads([&](const UiVertex& vertex) { to.push_back(vertex); });
    }
}

}  // namespace

void Image::CutToFill(UiMesh& mesh) const {
    glm::vec2 min = transform().RectMin(), size = transform().Size();
    std::vector<UiVertex> kept;
    if (Fill <= Filling::FromTop) {
        const glm::vec2 ways[] = {{-1, 0}, {1, 0}, {0, -1}, {0, 1}};
        glm::vec2 way = ways[static_cast<int>(Fill) - static_cast<int>(Filling::FromLeft)];
        glm::vec2 middle = min + size * (way.x + way.y < 0 ? FillAmount : 1 - FillAmount);
        AddCut(mesh, {{way, 0, -glm::dot(way, middle)}}, kept);
        mesh.vertices = std::move(kept);
        return;
    }
    // A hand that turns about the pivot, in a space in which the rectangle is a square. Angles count
    // clockwise from below.
    constexpr float quarter = glm::half_pi<float>();
    int side = static_cast<int>(FillStart);
    float reach = quarter * (Fill == Filling::Quarter ? 1 : Fill == Filling::Half ? 2 : 4);
    glm::vec2 pivot(0.5f);
    float begin = quarter * side;
    if (Fill == Filling::Half) {
        const glm::vec2 middles[] = {{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}};
        pivot = middles[side];
        begin = quarter * (side + 1);
    } else if (Fill == Filling::Quarter) {
        const glm::vec2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        pivot = corners[side];
        begin = quarter * (side + 2);
    }
    float turn = reach * FillAmount;
    if (!Clockwise) begin += reach - turn;
    glm::vec2 center = min + size * pivot;
    // The side to which the hand moves on, and the one from which it came.
    auto plane = [&](float angle, float sign) {
        glm::vec2 hand = glm::vec2(-std::sin(angle), -std::cos(angle)) * size;
        glm::vec2 normal = glm::vec2(hand.y, -hand.x) * sign;
        return glm::vec4(normal, 0, -glm::dot(normal, center));
    };
    float first = std::min(turn, quarter * 2);
    AddCut(mesh, {plane(begin, 1), plane(begin + first, -1)}, kept);
    if (turn > first) AddCut(mesh, {plane(begin + first, 1), plane(begin + turn, -1)}, kept);
    mesh.vertices = std::move(kept);
}

REGISTER_COMPONENT(Image)

}  // namespace engine
