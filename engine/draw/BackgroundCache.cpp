#include "engine/draw/BackgroundCache.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>  // must be included after gl3.h

#include <algorithm>
#include <utility>

namespace engine {

BackgroundCache::~BackgroundCache() {
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteTextures(1, &texture);
}

bool BackgroundCache::NeedsFullRedraw(const Damage& damage, std::size_t maxGroups) {
    // Groups of the draw list are considered static if they haven't changed for this many frames.
    constexpr int framesToSettle = 10;
    const std::size_t groupCount = damage.prefixChanged.size() - 1;
    if (cachedGroups > groupCount || damage.prefixChanged[cachedGroups]) cachedGroups = 0;
    if (damage.areas.empty()) return false;
    unchangedGroups = std::min({observedFrames == 0 ? groupCount : unchangedGroups, maxGroups, groupCount});
    while (damage.prefixChanged[unchangedGroups]) --unchangedGroups;
    if (++observedFrames < framesToSettle) return false;
    observedFrames = 0;
    // Caching requires a full redraw, which is only worthwhile if more groups of the draw list can be cached
    // than before. Caching only the first group saves nothing, because it just clears the frame.
    if (unchangedGroups <= std::max<std::size_t>(cachedGroups, 1)) return false;
    cachedGroups = 0;
    groupsToCache = unchangedGroups;
    return true;
}

bool BackgroundCache::Contains(std::size_t group, glm::ivec2 windowSize) {
    if (groupsToCache > 0 && group == groupsToCache) Capture(windowSize);
    return group < cachedGroups;
}

// Copies an area from the window (framebuffer 0) to the texture, or back. The texture starts with the top
// row. Software renderers store the window in the same order, so they can copy it without flipping it.
void BackgroundCache::Copy(const PixelRect& area, unsigned from, unsigned to) const {
    const int top = size.y - area.min.y, bottom = size.y - area.max.y;
    const glm::ivec2 windowRows(area.max.y, area.min.y), textureRows(bottom, top);
    const glm::ivec2 &source = from ? textureRows : windowRows, &target = to ? textureRows : windowRows;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    glBlitFramebuffer(area.min.x, source.x, area.max.x, source.y, area.min.x, target.x, area.max.x, target.y,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void BackgroundCache::Capture(glm::ivec2 windowSize) {
    if (size != windowSize) {
        if (!texture) {
            glGenTextures(1, &texture);
            glGenFramebuffers(1, &framebuffer);
        }
        size = windowSize;
        glBindTexture(GL_TEXTURE_2D, texture);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, size.x, size.y, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE,
                     nullptr);
        glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    }
    glDisable(GL_SCISSOR_TEST);
    Copy({glm::ivec2(0), size}, 0, framebuffer);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    cachedGroups = std::exchange(groupsToCache, 0);
}

void BackgroundCache::CopyToWindow(std::span<const PixelRect> areas) {
    if (cachedGroups == 0) return;
    glDisable(GL_SCISSOR_TEST);
    for (const PixelRect& area : areas)
        if (area.firstGroup < cachedGroups) Copy(area, framebuffer, 0);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace engine
