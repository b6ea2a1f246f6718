#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "engine/anim/Ease.h"
#include "engine/core/Action.h"
#include "engine/core/SceneObject.h"

namespace engine {

// Animates values over time. Each tween belongs to an object and stops when the object is destroyed. Tweens
// advance in game time. They are updated once per frame (see Stage::Tweens), in the order they were started.
class Tween {
public:
    struct Timing {
        float seconds = 0;
        Ease ease = Ease::Linear;
        float delay = 0;  // in seconds; if negative, the animation skips its start
        Action<> onEnd;   // called when the tween has finished, but not if it is stopped
    };

    // Animates a number. Each update passes the current value to `onStep`.
    static void Value(const Ptr<SceneObject>& object, float from, float to, Timing timing,
                      Action<float> onStep);

    // Moves the object from its current position to `to`. Move takes a position in world space, and MoveLocal
    // a position relative to the parent.
    static void Move(const Ptr<SceneObject>& object, glm::vec3 to, Timing timing);
    static void MoveLocal(const Ptr<SceneObject>& object, glm::vec3 to, Timing timing);

    // Moves the object along a smooth curve through the given points in world space. Without easing, the
    // speed is constant.
    static void MoveAlong(const Ptr<SceneObject>& object, std::vector<glm::vec3> points, Timing timing);

    // Animates the object's opacity (see Opacity).
    static void Fade(const Ptr<SceneObject>& object, float to, Timing timing);

    static void StopAll(const Ptr<SceneObject>& object);
    static bool IsRunning(const Ptr<SceneObject>& object);
};

// The opacity of an object is stored in the field `Alpha` of one of its components. Without such a field, the
// opacity is always 1.
float Opacity(const SceneObject& object);
void SetOpacity(const SceneObject& object, float alpha);

}  // namespace engine
