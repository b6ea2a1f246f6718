#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace engine {

// The collision shape of a rigid body.
class SphereCollider : public Component {
public:
    glm::vec3 Center{0};
    float Radius = 0.5f;

    BOOST_DESCRIBE_CLASS(SphereCollider, (Component), (Center, Radius), (), ())
};

// A static box that rigid bodies bounce off, such as the pitch, a goalpost or a wall.
class BoxCollider : public Component {
public:
    glm::vec3 Center{0};
    glm::vec3 Size{1};

    static const std::vector<BoxCollider*>& All();  // all enabled box colliders

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(BoxCollider, (Component), (Center, Size), (), ())
};

}  // namespace engine
