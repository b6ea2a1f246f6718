#pragma once
#include <algorithm>
#include <glm/vec2.hpp>

namespace engine {

// The size in pixels of what the game is shown on. The window sets it, and so do tests.
class Screen {
public:
    static glm::vec2 Size() { return size; }
    static void SetSize(glm::vec2 pixels) { size = pixels; }
    static float Aspect() { return size.x / size.y; }

    // What the game's screens are measured in, and how many pixels one of its units has when all of it is
    // seen.
    static constexpr glm::vec2 ReferenceSize{1334, 750};
    static float Scale() { return std::min(size.x / ReferenceSize.x, size.y / ReferenceSize.y); }

private:
    static inline glm::vec2 size{1334, 750};
};

}  // namespace engine
