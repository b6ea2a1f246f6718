#pragma once
#include <cstddef>
#include <glm/vec2.hpp>
#include <span>

#include "engine/draw/Sight.h"

namespace engine {

// A picture of the backmost groups of what the window shows, for as long as they stand still behind something
// that moves. Without a real card, a copy of it costs a small part of drawing them again.
class Ground {
public:
    ~Ground();

    // Hears what changed in each picture; true when it is to be drawn as a whole, since some groups, so many
    // at most, are kept from now on.
    bool WantsWhole(const Changes& changes, std::size_t most);
    void CopyTo(std::span<const Area> changed);  // parts of the window, before the rest is drawn there

    // Before each group is drawn, by its place: whether it is in the picture already.
    bool Shows(std::size_t group, glm::ivec2 windowSize);

private:
    void Keep(glm::ivec2 windowSize);
    void Copy(const Area& area, unsigned from, unsigned to) const;

    unsigned frame = 0, texture = 0;
    glm::ivec2 size{0};
    std::size_t groups = 0;      // that it shows
    std::size_t toKeep = 0;      // as soon as they are drawn
    std::size_t calmGroups = 0;  // in the last so many pictures
    int pictures = 0;
};

}  // namespace engine
