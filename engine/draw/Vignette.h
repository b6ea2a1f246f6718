#pragma once
#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "engine/draw/QuadBuffer.h"

namespace engine {

class Camera;

// Darkens the corners of the view in discrete steps. Applies to the camera on the same object.
class Vignette : public Component {
public:
    engine::Color Color{0, 0, 0, 0.7f};  // the corners are covered with this colour
    int Steps = 7;                       // number of concentric rings
    // Centre of the clear area, as a fraction of the view size from the lower left corner.
    glm::vec2 Middle{0.54f, 0.42f};

    static void PaintAll(const engine::Camera* camera);

    void OnFieldsChanged() override { quads.vertices.clear(); }

private:
    void Build();
    void AddRing(float innerRadius, float outerRadius, float opacity);

    QuadBuffer quads;

    BOOST_DESCRIBE_CLASS(Vignette, (Component), (Color, Steps, Middle), (), ())
};

}  // namespace engine
