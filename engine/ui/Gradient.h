#pragma once
#include "engine/ui/MeshModifier.h"

namespace engine {

// Tints a graphic from side to side: bottom to top times left to right. An offset moves the change towards
// the first side (below 0) or the last one.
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
