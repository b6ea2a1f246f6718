#pragma once
#include <glm/vec3.hpp>

namespace game {

// The first finger, for effects and flicks.
struct TouchUtil {
    static bool GetTouch();
    static glm::vec3 GetPos();  // screen pixels; all 0 without a touch
    static float GetScrolle();  // the wheel's turn in this frame
    static bool IsPointerOverSceneObject();
};

}  // namespace game
