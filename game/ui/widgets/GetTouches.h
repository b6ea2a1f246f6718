#pragma once
#include <glm/vec3.hpp>

namespace game::GetTouches {

enum class GodPhase { None = -1, Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4 };

// State of the first touch, or of the mouse on a PC. A pressed mouse button is always reported as Moved,
// never as Stationary.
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
    static glm::vec3 GetPosition();  // in pixels from the bottom left corner; zero if there is no touch
};

}  // namespace game::GetTouches
