#pragma once
#include "engine/ui/MeshModifier.h"

namespace engine {

// A copy of the graphic in one colour, beside and under it.
class Shadow : public MeshModifier {
public:
    engine::Color GetColor() const { return Color; }
    void SetColor(engine::Color color);
    glm::vec2 GetDistance() const { return Distance; }
    void SetDistance(glm::vec2 distance);
    void SetUsesGraphicAlpha(bool value);  // fades with the graphic

    void Modify(UiMesh& mesh) override;

protected:
    void AddCopy(UiMesh& mesh, std::size_t count, glm::vec2 offset) const;

    engine::Color Color{0, 0, 0, 0.5f};
    glm::vec2 Distance{1, -1};
    bool UsesGraphicAlpha = true;

    BOOST_DESCRIBE_CLASS(Shadow, (MeshModifier), (), (Color, Distance, UsesGraphicAlpha), ())
};

// Copies on all four sides.
class Outline : public Shadow {
public:
    void Modify(UiMesh& mesh) override;

    BOOST_DESCRIBE_CLASS(Outline, (Shadow), (), (), ())
};

}  // namespace engine
