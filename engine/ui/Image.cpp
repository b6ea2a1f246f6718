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
    InvalidateMesh();
    InvalidateLayout();
}

void Image::SetKeepsAspect(bool value) {
    KeepsAspect = value;
    InvalidateMesh();
}

void Image::SetFill(FillMode fill, Side start, bool clockwise) {
    Fill = fill;
    FillStart = start;
    Clockwise = clockwise;
    InvalidateMesh();
}

void Image::SetFillAmount(float amount) {
    amount = std::clamp(amount, 0.0f, 1.0f);
    if (FillAmount == amount) return;
    FillAmount = amount;
    InvalidateMesh();
}

void Image::SetNativeSize() {
    if (Sprite) transform().SetSize(Sprite->size / Sprite->density);
}

// An image with borders can be stretched, so it only requests the space for its borders.
LayoutSize Image::RequestedSize(int axis) const {
    if (!Sprite) return {};
    const glm::vec4 border = Sprite->border;
    const float borderLength = axis == 0 ? border.x + border.z : border.y + border.w;
    const float pixels = borderLength > 0 ? borderLength : Sprite->size[axis];
    return {.preferred = pixels / Sprite->density};
}

void Image::Build(UiMesh& mesh) const {
    if (Fill != FillMode::None && FillAmount <= 0) return;
    BuildWhole(mesh);
    if (Fill != FillMode::None && FillAmount < 1) ClipToFill(mesh);
}

void Image::BuildWhole(UiMesh& mesh) const {
    glm::vec2 min = transform().RectMin(), max = transform().RectMax();
    if (!Sprite) {
        // With KeepsAspect, draws nothing until there is a sprite that determines the aspect ratio.
        if (!KeepsAspect) mesh.AddQuad({min, max}, {}, Color, UiMesh::noTexture);
        return;
    }

    if (KeepsAspect && Sprite->size.x > 0 && Sprite->size.y > 0) {
        glm::vec2 size = max - min;
        glm::vec2 fittedSize = Sprite->size * std::min(size.x / Sprite->size.x, size.y / Sprite->size.y);
        min += (size - fittedSize) * transform().Pivot();
        max = min + fittedSize;
    }

    const int texture = mesh.AddTexture(Sprite->texture);
    auto addCell = [&](glm::vec2 cellMin, glm::vec2 cellMax, glm::vec2 uvMin, glm::vec2 uvMax) {
        mesh.AddQuad({cellMin, cellMax}, {uvMin, uvMax}, Color, texture);
    };
    NineSlice(*Sprite, min, max).ForEachCell(addCell);
}

namespace {

// Appends the part of the mesh that is in front of all planes to `vertices`.
void AddClipped(const UiMesh& mesh, std::initializer_list<glm::vec4> planes,
                std::vector<UiVertex>& vertices) {
    for (std::size_t i = 0; i < mesh.vertices.size(); i += 4) {
        UiPolygon quad;
        quad.count = 4;
        std::copy_n(mesh.vertices.begin() + i, 4, quad.vertices.begin());
        for (const glm::vec4& plane : planes) quad.Clip(plane);
        quad.ToQuads([&](const UiVertex& vertex) { vertices.push_back(vertex); });
    }
}

// Returns a clip plane through a point. The normal points to the visible side.
glm::vec4 PlaneThrough(glm::vec2 point, glm::vec2 normal) {
    return glm::vec4(normal, 0, -glm::dot(normal, point));
}

constexpr float quarterTurn = glm::half_pi<float>();

// A radial fill lies between two edges that meet at the pivot, like the hands of a clock. Angles start at the
// bottom and increase clockwise.
struct RadialFill {
    glm::vec2 pivot;  // as a fraction of the image's size
    float startAngle;
    float fullAngle;  // angle between the edges when the fill amount is 1
};

RadialFill FindRadialFill(Image::FillMode mode, Image::Side start) {
    const int side = static_cast<int>(start);
    if (mode == Image::FillMode::Quarter) {
        const glm::vec2 corners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
        return {corners[side], quarterTurn * (side + 2), quarterTurn};
    }
    if (mode == Image::FillMode::Half) {
        const glm::vec2 sideCenters[] = {{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}};
        return {sideCenters[side], quarterTurn * (side + 1), quarterTurn * 2};
    }
    return {glm::vec2(0.5f), quarterTurn * side, quarterTurn * 4};
}

}  // namespace

void Image::ClipToFill(UiMesh& mesh) const {
    const bool isLinear = Fill == FillMode::FromLeft || Fill == FillMode::FromRight ||
                          Fill == FillMode::FromBottom || Fill == FillMode::FromTop;
    std::vector<UiVertex> filledPart;
    if (isLinear)
        AddClipped(mesh, {LinearFillPlane()}, filledPart);
    else
        AddRadialFill(mesh, filledPart);
    mesh.vertices = std::move(filledPart);
}

glm::vec4 Image::LinearFillPlane() const {
    const glm::vec2 min = transform().RectMin(), size = transform().Size();
    const glm::vec2 endFromLowerLeft = min + size * FillAmount;
    const glm::vec2 endFromUpperRight = min + size * (1 - FillAmount);
    if (Fill == FillMode::FromLeft) return PlaneThrough(endFromLowerLeft, {-1, 0});
    if (Fill == FillMode::FromBottom) return PlaneThrough(endFromLowerLeft, {0, -1});
    if (Fill == FillMode::FromRight) return PlaneThrough(endFromUpperRight, {1, 0});
    return PlaneThrough(endFromUpperRight, {0, 1});
}

void Image::AddRadialFill(const UiMesh& mesh, std::vector<UiVertex>& filledPart) const {
    const RadialFill fill = FindRadialFill(Fill, FillStart);
    const float filledAngle = fill.fullAngle * FillAmount;
    float startAngle = fill.startAngle;
    if (!Clockwise) startAngle += fill.fullAngle - filledAngle;

    // Returns a clip plane along the edge at this angle. Everything clockwise of the edge is visible.
    const glm::vec2 size = transform().Size(), center = transform().RectMin() + size * fill.pivot;
    auto clockwiseOf = [&](float angle) {
        const glm::vec2 edge = glm::vec2(-std::sin(angle), -std::cos(angle)) * size;
        return PlaneThrough(center, {edge.y, -edge.x});
    };

    // Two planes can enclose at most half a turn, so a larger fill consists of two parts.
    const float firstAngle = std::min(filledAngle, quarterTurn * 2);
    const float middleAngle = startAngle + firstAngle, endAngle = startAngle + filledAngle;
    AddClipped(mesh, {clockwiseOf(startAngle), -clockwiseOf(middleAngle)}, filledPart);
    if (filledAngle > firstAngle)
        AddClipped(mesh, {clockwiseOf(middleAngle), -clockwiseOf(endAngle)}, filledPart);
}

REGISTER_COMPONENT(Image)

}  // namespace engine
