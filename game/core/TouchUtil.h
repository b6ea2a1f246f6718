#pragma once
#include <glm/vec3.hpp>

namespace game {

// State of the first touch, for touch effects and flick gestures.
struct TouchUtil {
    static bool GetTouch();
    static glm::vec3 GetPos();  // in screen pixels; zero if there is no touch
    static float GetScrolle();  // mouse wheel movement in this frame
    static bool IsPointerOverSceneObject();
};

}  // namespace game
