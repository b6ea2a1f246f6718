#pragma once
#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "engine/draw/QuadBuffer.h"

namespace engine {

class Camera;

// Darkens the picture of the camera beside it towards the corners, in steps.
class Vignette : public Component {
public:
    engine::Color Color{0, 0, 0, 0.7f};  // its opacity is that of the corners
    int Steps = 7;
    glm::vec2 Middle{0.54f, 0.42f};  // of the clear part, as shares of the picture from its lower left corner

    static void PaintAll(const engine::Camera* camera);

    void OnFieldsChanged() override { quads.vertices.clear(); }

private:
    void Make();

    QuadBuffer quads;

    BOOST_DESCRIBE_CLASS(Vignette, (Component), (Color, Steps, Middle), (), ())
};

}  // namespace engine
