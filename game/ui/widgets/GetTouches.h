#pragma once
#include <glm/vec3.hpp>

namespace game::GetTouches {

// The phase of a touch. None: there is no touch.
enum class GodPhase { None = -1, Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4 };

// The state of the first touch, or of the mouse on a PC. On a PC, a touch that doesn't move is reported as
// Moved instead of Stationary.
struct GetTouch {
#if defined(__ANDROID__)
    static constexpr bool IsAndroid = true, IsIOS = false;
#elif defined(__IPHONEOS__)
    static constexpr bool IsAndroid = false, IsIOS = true;
#else
    static constexpr bool IsAndroid = false, IsIOS = false;
#endif
    static constexpr bool IsEditor = !IsAndroid && !IsIOS;

    static GodPhase GetPhase();
    // Returns the position in screen pixels from the bottom left corner, or zero if there is no touch.
    static glm::vec3 GetPosition();
};

}  // namespace game::GetTouches
