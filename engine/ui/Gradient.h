#pragma once
#include "engine/ui/MeshModifier.h"

namespace engine {

// Multiplies the colours of a graphic by a vertical and a horizontal gradient. A positive offset enlarges the
// area of the top or right colour, a negative one that of the bottom or left colour.
class Gradient : public MeshModifier {
public:
    void SetColors(Color top, Color bottom, Color left, Color right);
    void SetOffsets(float vertical, float horizontal);

    void Modify(UiMesh& mesh) override;

private:
    Color Top, Bottom, Left, Right;
    float VerticalOffset = 0, HorizontalOffset = 0;

    BOOST_DESCRIBE_CLASS(Gradient, (MeshModifier), (), (),
                         (Top, Bottom, Left, Right, VerticalOffset, HorizontalOffset))
};

}  // namespace engine
