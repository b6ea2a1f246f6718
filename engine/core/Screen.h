#pragma once
#include <glm/vec2.hpp>

namespace engine {

// The size in pixels of what the game is shown on. The window sets it, and so do tests.
class Screen {
public:
    static glm::vec2 Size() { return size; }
    static void SetSize(glm::vec2 pixels) { size = pixels; }
    static float Aspect() { return size.x / size.y; }

private:
    static inline glm::vec2 size{1334, 750};
};

}  // namespace engine
