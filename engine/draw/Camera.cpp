/*
 * Keeps the list of enabled cameras and converts between world space and the pixels of a camera's
 * render target. Cameras join and leave the list as they are enabled and disabled, and ByDepth
 * sorts it on request. Both matrices and the ray calculation use PixelSize for the aspect ratio,
 * so they follow the target's current size.
 */
#include "engine/draw/Camera.h"

#include <glm/geometric.hpp>
#include <glm/gtc/matrix_transform.hpp>
#include <glm/trigonometric.hpp>

#include "engine/core/Register.h"
#include "engine/core/Screen.h"
#include "engine/draw/RenderTexture.h"

namespace engine {
namespace {
std::vector<Ptr<Camera>> cameras;
}

void Camera::OnEnabled() { cameras.emplace_back(this); }
void Camera::OnDisabled() { std::erase(cameras, Ptr<Camera>(this)); }

// Insertion sort, because the cameras are almost always sorted already.
const std::vector<Ptr<Camera>>& Camera::ByDepth() {
    // Cameras with equal Depth keep their order, because only a strictly greater Depth causes a
    // swap. With depths 0, 5, 2, the last camera moves ahead of 5 and stops after 0.
    for (std::size_t i = 1; i < cameras.size(); ++i)
        for (std::size_t k = i; k > 0 && cameras[k - 1]->Depth > cameras[k]->Depth; --k)
            std::swap(cameras[k - 1], cameras[k]);
    return cameras;
}

glm::vec2 Camera::PixelSize() const {
    return Target ? glm::vec2(Target->width, Target->height) : Screen::Size();
}

// The scale of the camera's object doesn't affect the view.
glm::mat4 Camera::ViewMatrix() const {
    // The view is the inverse of the camera's placement: translate multiplies on the right, so a
    // point is first moved relative to the camera and then rotated.
    glm::mat4 rotation = glm::mat4_cast(glm::inverse(transform().Rotation()));
    return glm::translate(rotation, -transform().Position());
}

glm::mat4 Camera::ProjectionMatrix() const {
    glm::vec2 size = PixelSize();
    float aspect = size.x / size.y;
    if (!Orthographic) return glm::perspective(glm::radians(FieldOfView), aspect, Near, Far);

    float halfHeight = HalfHeight(), halfWidth = halfHeight * aspect;
    return glm::ortho(-halfWidth, halfWidth, -halfHeight, halfHeight, Near, Far);
}

glm::vec3 Camera::WorldToScreen(glm::vec3 position) const {
    glm::vec4 viewPosition = ViewMatrix() * glm::vec4(position, 1);
    glm::vec4 clip = ProjectionMatrix() * viewPosition;
    // Dividing by w gives -1 to 1, which is mapped to 0 to 1: 0.5 becomes 0.75, or pixel 1440 of
    // 1920.
    glm::vec2 fraction = glm::vec2(clip) / clip.w * 0.5f + 0.5f;
    return glm::vec3(fraction * PixelSize(), viewPosition.z);
}

float Camera::HalfHeight() const { return PixelUnits ? PixelSize().y / 2 : OrthographicSize; }

float Camera::VisibleHeightAt(float distance) const {
    // In perspective, the height grows with distance: 60 degrees at distance 10 gives about 11.55
    // units.
    return Orthographic ? HalfHeight() * 2 : 2 * distance * glm::tan(glm::radians(FieldOfView) / 2);
}

Camera::Ray Camera::ScreenToRay(glm::vec2 point) const {
    glm::vec2 size = PixelSize();
    glm::vec2 fromCenter = point / size * 2.0f - 1.0f;
    glm::quat rotation = transform().Rotation();

    if (Orthographic) {
        // Orthographic rays are parallel, so the pixel shifts the origin instead of the direction.
        glm::vec2 offset = fromCenter * HalfHeight() * glm::vec2(size.x / size.y, 1);
        return {transform().Position() + rotation * glm::vec3(offset, 0), rotation * glm::vec3(0, 0, 1)};
    }

    float slope = glm::tan(glm::radians(FieldOfView) / 2);
    // The slope is the half height at distance 1, hence z is 1 before normalizing.
    glm::vec3 direction(fromCenter.x * slope * size.x / size.y, fromCenter.y * slope, 1);
    return {transform().Position(), glm::normalize(rotation * direction)};
}

REGISTER_COMPONENT(Camera)

}  // namespace engine
