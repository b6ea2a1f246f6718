#pragma once
#include <boost/describe/enum.hpp>
#include <glm/mat4x4.hpp>

#include "engine/core/Color.h"
#include "engine/core/Component.h"
#include "engine/draw/RenderTexture.h"

namespace engine {

// Looks at the world from its object's place, forwards. Cameras draw by depth, the greater ones later, each
// the objects of its render layers.
class Camera : public Component {
public:
    float Depth = 0;
    int Layers = -1;  // a bit for each render layer
    bool Orthographic = false;
    float OrthographicSize = 5;  // half of the height that is seen, in world units
    bool PixelUnits = false;     // instead: a unit for each pixel, also when the window changes its size
    float FieldOfView = 60;      // degrees, from top to bottom
    float Near = 0.3f;
    float Far = 1000;
    // What it wipes before it draws; with Depth it draws over the cameras before it.
    enum class Clearing { Colour, Depth, Nothing };
    Clearing Clear = Clearing::Depth;
    Color Background{0, 0, 0, 1};
    RenderTextureRef Target;  // the screen without one

    // The cameras that are on, in the order in which they draw.
    static const std::vector<Ptr<Camera>>& ByDepth();

    // The size in pixels of what it draws to.
    glm::vec2 PixelSize() const;
    glm::mat4 ViewMatrix() const;
    glm::mat4 ProjectionMatrix() const;

    // Screen points are pixels from the lower left corner; z is the distance in front of the camera.
    glm::vec3 WorldToScreen(glm::vec3 place) const;
    float HeightAt(float distance) const;  // of what is seen, in world units
    struct Ray {
        glm::vec3 origin, direction;
    };
    Ray ScreenToRay(glm::vec2 point) const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    float HalfHeight() const;  // orthographic

    BOOST_DESCRIBE_NESTED_ENUM(Clearing, Colour, Depth, Nothing)
    BOOST_DESCRIBE_CLASS(Camera, (Component),
                         (Depth, Layers, Orthographic, OrthographicSize, PixelUnits, FieldOfView, Near, Far,
                          Clear, Background, Target),
                         (), ())
};

}  // namespace engine
