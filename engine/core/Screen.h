#pragma once
#include <algorithm>
#include <glm/vec2.hpp>

namespace engine {

// Size in pixels of the area that displays the game. Set by the window or by tests.
class Screen {
public:
    static glm::vec2 Size() { return size; }
    static void SetSize(glm::vec2 pixels) { size = pixels; }
    static float Aspect() { return size.x / size.y; }

    // The UI is designed for a screen of ReferenceSize pixels. Multiplying its size by Scale fits it to the
    // actual screen.
    static constexpr glm::vec2 ReferenceSize{1334, 750};
    static float Scale() { return std::min(size.x / ReferenceSize.x, size.y / ReferenceSize.y); }

private:
    static inline glm::vec2 size = ReferenceSize;
};

}  // namespace engine
