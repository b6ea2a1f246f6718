#pragma once
#include <boost/describe/enum.hpp>
#include <glm/mat4x4.hpp>

#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "engine/draw/RenderTexture.h"

namespace engine {

// Renders the scene from its object's position, looking along the object's forward axis. Cameras render in
// ascending order of Depth. Each camera renders only the objects on its Layers.
class Camera : public Component {
public:
    float Depth = 0;
    int Layers = -1;  // bit mask of render layers
    bool Orthographic = false;
    float OrthographicSize = 5;  // half the visible height, in world units
    bool PixelUnits = false;     // one world unit is one pixel; overrides OrthographicSize
    float FieldOfView = 60;      // vertical, in degrees
    float Near = 0.3f;
    float Far = 1000;
    // What to clear before rendering. Colour: the colour buffer and the depth buffer. Depth: only the depth
    // buffer, so the camera draws over the output of the previous cameras.
    enum class Clearing { Colour, Depth, Nothing };
    Clearing Clear = Clearing::Depth;
    Color Background{0, 0, 0, 1};
    RenderTextureRef Target;  // the texture to render to; null: the screen

    // Returns the enabled cameras in rendering order.
    static const std::vector<Ptr<Camera>>& ByDepth();

    // Returns true if the object is on one of the camera's Layers.
    bool ShowsLayerOf(const SceneObject& object) const { return Layers >> object.layer & 1; }

    // Size of the render target in pixels.
    glm::vec2 PixelSize() const;
    glm::mat4 ViewMatrix() const;
    glm::mat4 ProjectionMatrix() const;

    // Converts a world position to pixels from the lower left corner of the render target. The z component of
    // the result is the distance in front of the camera, in world units.
    glm::vec3 WorldToScreen(glm::vec3 position) const;
    // Returns the visible height at a distance from the camera, in world units.
    float VisibleHeightAt(float distance) const;
    struct Ray {
        glm::vec3 origin, direction;
    };
    // Returns the ray from the camera through a position on the screen, in pixels from the lower left corner.
    Ray ScreenToRay(glm::vec2 point) const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    float HalfHeight() const;  // half the height of the orthographic view, in world units

    BOOST_DESCRIBE_NESTED_ENUM(Clearing, Colour, Depth, Nothing)
    BOOST_DESCRIBE_CLASS(Camera, (Component),
                         (Depth, Layers, Orthographic, OrthographicSize, PixelUnits, FieldOfView, Near, Far,
                          Clear, Background, Target),
                         (), ())
};

}  // namespace engine
