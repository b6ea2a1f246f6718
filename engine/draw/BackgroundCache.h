#pragma once
#include <cstddef>
#include <glm/vec2.hpp>
#include <span>

#include "engine/draw/DrawList.h"

namespace engine {

// Caches the static background of the window in a texture: the rearmost groups of the draw list, for as long
// as they don't change. In software rendering, copying the background is much cheaper than redrawing it.
class BackgroundCache {
public:
    ~BackgroundCache();

    // Must be called once per frame. Returns true if the whole frame must be redrawn in order to cache more
    // groups of the draw list (at most `maxGroups`).
    bool NeedsFullRedraw(const Damage& damage, std::size_t maxGroups);
    // Copies the cached background to the given areas of the window. Must be called before anything else is
    // drawn.
    void CopyToWindow(std::span<const PixelRect> areas);

    // Must be called before each group of the draw list is drawn. Returns true if the cache already contains
    // the group. Also fills the cache as soon as all groups to be cached have been drawn.
    bool Contains(std::size_t group, glm::ivec2 windowSize);

private:
    void Capture(glm::ivec2 windowSize);
    void Copy(const PixelRect& area, unsigned from, unsigned to) const;

    unsigned framebuffer = 0, texture = 0;
    glm::ivec2 size{0};
    std::size_t cachedGroups = 0;
    std::size_t groupsToCache = 0;    // cache this many groups as soon as they are drawn; 0: none
    std::size_t unchangedGroups = 0;  // number of rearmost groups unchanged for `observedFrames` frames
    int observedFrames = 0;
};

}  // namespace engine
