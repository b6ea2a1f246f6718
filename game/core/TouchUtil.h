#pragma once
#include <glm/vec3.hpp>

namespace game {

// The state of the first touch, for touch effects and flick gestures.
struct TouchUtil {
    static bool GetTouch();                  // returns true while the screen is being touched
    static glm::vec3 GetPos();               // position of the touch in screen pixels; zero if there is none
    static float GetScrolle();               // vertical movement of the mouse wheel in this frame
    static bool IsPointerOverSceneObject();  // returns true if the touch is on a UI element
};

}  // namespace game
