/*
 * Keeps a list of the enabled box colliders, which moving rigid bodies go through in each of their
 * small steps.
 */
#include "engine/physics/Collider.h"

#include "engine/core/Register.h"

namespace engine {
namespace {
std::vector<BoxCollider*> boxes;
}

const std::vector<BoxCollider*>& BoxCollider::All() { return boxes; }
void BoxCollider::OnEnabled() { boxes.push_back(this); }
void BoxCollider::OnDisabled() { std::erase(boxes, this); }

REGISTER_COMPONENT(SphereCollider)
REGISTER_COMPONENT(BoxCollider)

}  // namespace engine
