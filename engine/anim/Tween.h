#pragma once
#include <glm/vec3.hpp>
#include <vector>

#include "engine/anim/Ease.h"
#include "engine/core/Action.h"
#include "engine/core/SceneObject.h"

namespace engine {

// Movements over a time, each acting on one object and ending with it. They step once a frame by game time,
// in the order of their start; the first value is set in the frame of the start, or when the delay is over.
class Tween {
public:
    struct Timing {
        float seconds = 0;
        Ease ease = Ease::Linear;
        float delay = 0;
        Action<> onEnd;  // not when it is stopped
    };

    // A number from one value to another: every step tells the caller.
    static void Value(const Ptr<SceneObject>& object, float from, float to, Timing timing,
                      Action<float> onStep);

    // The object itself, from where it is, in the world or relative to its parent.
    static void Move(const Ptr<SceneObject>& object, glm::vec3 to, Timing timing);
    static void MoveLocal(const Ptr<SceneObject>& object, glm::vec3 to, Timing timing);

    // Along a smooth curve through the points in the world, at an even speed but for the ease.
    static void MoveAlong(const Ptr<SceneObject>& object, std::vector<glm::vec3> points, Timing timing);

    // The opacity of the object: the described field `Alpha` of one of its components.
    static void Fade(const Ptr<SceneObject>& object, float to, Timing timing);

    static void StopAll(const Ptr<SceneObject>& object);
    static bool IsRunning(const Ptr<SceneObject>& object);
};

// The described number `Alpha` of the object's first component that has one; 1 without.
float Opacity(const SceneObject& object);
void SetOpacity(const SceneObject& object, float alpha);

}  // namespace engine
