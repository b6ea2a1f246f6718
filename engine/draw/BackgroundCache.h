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

    // Must be called once per frame, before drawing. Returns true if the whole frame must be redrawn, so that
    // more of the background can be cached. At most the first `maxGroups` groups of the draw list are cached.
    bool Update(const Damage& damage, std::size_t maxGroups);
    // Copies the cached background to the given areas of the window. Must be called before anything else is
    // drawn.
    void CopyToWindow(std::span<const PixelRect> areas);

    // Must be called before each group of the draw list is drawn. As soon as the background is complete, this
    // function copies it from the window to the cache.
    void BeginGroup(std::size_t group, glm::ivec2 windowSize);
    // Returns true if the group needn't be drawn, because the cache contains it.
    bool Contains(std::size_t group) const { return group < cachedGroups; }

private:
    void CountUnchangedGroups(const Damage& damage, std::size_t maxGroups);
    void Resize(glm::ivec2 windowSize);
    void Capture(glm::ivec2 windowSize);
    void Copy(const PixelRect& area, unsigned sourceFramebuffer, unsigned targetFramebuffer) const;

    unsigned framebuffer = 0, texture = 0;
    glm::ivec2 size{0};
    std::size_t cachedGroups = 0;
    // Number of groups at the start of the draw list to cache while drawing this frame.
    std::size_t groupsToCache = 0;
    // Number of groups at the start of the draw list that haven't changed in the last `observedFrames`
    // frames.
    std::size_t unchangedGroups = 0;
    int observedFrames = 0;
};

}  // namespace engine
