#pragma once
#include <vector>

#include "engine/core/Component.h"

namespace engine {

// The ball-shaped hull of a flying body.
class SphereCollider : public Component {
public:
    glm::vec3 Center{0};
    float Radius = 0.5f;

    BOOST_DESCRIBE_CLASS(SphereCollider, (Component), (Center, Radius), (), ())
};

// A fixed box that bodies bounce off: grass, posts, walls.
class BoxCollider : public Component {
public:
    glm::vec3 Center{0};
    glm::vec3 Size{1};

    static const std::vector<BoxCollider*>& All();  // that are on

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(BoxCollider, (Component), (Center, Size), (), ())
};

}  // namespace engine
