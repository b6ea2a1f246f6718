#pragma once
#include <glm/vec3.hpp>

namespace game::GetTouches {

enum class GodPhase { None = -1, Began = 0, Moved = 1, Stationary = 2, Ended = 3, Canceled = 4 };

// The first finger on a phone, the mouse elsewhere: a held mouse counts as moving.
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
    static glm::vec3 GetPosition();  // pixels from the lower left corner; zero without a touch
};

}  // namespace game::GetTouches
