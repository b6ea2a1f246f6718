#pragma once
#include "engine/ui/MeshModifier.h"

namespace engine {

// Adds a drop shadow to a graphic: a copy in a single colour, drawn behind the graphic with an offset.
class Shadow : public MeshModifier {
public:
    engine::Color GetColor() const { return Color; }
    void SetColor(engine::Color color);
    glm::vec2 GetDistance() const { return Distance; }
    void SetDistance(glm::vec2 distance);
    // If true, the shadow's opacity is multiplied by that of the graphic.
    void SetUsesGraphicAlpha(bool value);

    void Modify(UiMesh& mesh) override;

protected:
    // Adds a shadow of the graphic's own vertices, whose number is `vertexCount`.
    void AddCopy(UiMesh& mesh, std::size_t vertexCount, glm::vec2 offset) const;

    engine::Color Color{0, 0, 0, 0.5f};
    glm::vec2 Distance{1, -1};
    bool UsesGraphicAlpha = true;

    BOOST_DESCRIBE_CLASS(Shadow, (MeshModifier), (), (Color, Distance, UsesGraphicAlpha), ())
};

// Outlines a graphic with four shadows, which are offset diagonally.
class Outline : public Shadow {
public:
    void Modify(UiMesh& mesh) override;

    BOOST_DESCRIBE_CLASS(Outline, (Shadow), (), (), ())
};

}  // namespace engine
