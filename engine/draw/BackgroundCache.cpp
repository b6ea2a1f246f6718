#include "engine/draw/BackgroundCache.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>  // must be included after gl3.h

#include <algorithm>

namespace engine {
namespace {
constexpr GLuint windowFramebuffer = 0;
}

BackgroundCache::~BackgroundCache() {
    glDeleteFramebuffers(1, &framebuffer);
    glDeleteTextures(1, &texture);
}

bool BackgroundCache::Update(const Damage& damage, std::size_t maxGroups) {
    // Groups of the draw list are considered static if they haven't changed for this many frames.
    constexpr int framesToSettle = 10;

    const std::size_t groupCount = damage.prefixChanged.size() - 1;
    const bool isOutdated = cachedGroups > groupCount || damage.prefixChanged[cachedGroups];
    if (isOutdated) cachedGroups = 0;
    if (damage.areas.empty()) return false;

    CountUnchangedGroups(damage, maxGroups);
    if (observedFrames < framesToSettle) return false;
    observedFrames = 0;

    // Caching requires a full redraw, which is only worthwhile if more groups of the draw list can be cached
    // than before. Caching only the first group saves nothing, because it just clears the frame.
    if (unchangedGroups <= std::max<std::size_t>(cachedGroups, 1)) return false;
    cachedGroups = 0;
    groupsToCache = unchangedGroups;
    return true;
}

void BackgroundCache::CountUnchangedGroups(const Damage& damage, std::size_t maxGroups) {
    const std::size_t groupCount = damage.prefixChanged.size() - 1;
    if (observedFrames == 0) unchangedGroups = groupCount;
    unchangedGroups = std::min({unchangedGroups, maxGroups, groupCount});
    while (damage.prefixChanged[unchangedGroups]) --unchangedGroups;
    ++observedFrames;
}

void BackgroundCache::BeginGroup(std::size_t group, glm::ivec2 windowSize) {
    if (groupsToCache > 0 && group == groupsToCache) Capture(windowSize);
}

// Copies an area from the window to the texture, or back. The texture starts with the top row. Software
// renderers store the window in the same order, so they can copy it without flipping it.
void BackgroundCache::Copy(const PixelRect& area, unsigned sourceFramebuffer,
                           unsigned targetFramebuffer) const {
    const glm::ivec2 windowRows(area.max.y, area.min.y);
    const glm::ivec2 textureRows = size.y - windowRows;
    const glm::ivec2 sourceRows = sourceFramebuffer == windowFramebuffer ? windowRows : textureRows;
    const glm::ivec2 targetRows = targetFramebuffer == windowFramebuffer ? windowRows : textureRows;

    glBindFramebuffer(GL_READ_FRAMEBUFFER, sourceFramebuffer);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, targetFramebuffer);
    glBlitFramebuffer(area.min.x, sourceRows.x, area.max.x, sourceRows.y, area.min.x, targetRows.x,
                      area.max.x, targetRows.y, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void BackgroundCache::Resize(glm::ivec2 windowSize) {
    if (!texture) {
        glGenTextures(1, &texture);
        glGenFramebuffers(1, &framebuffer);
    }

    size = windowSize;
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, size.x, size.y, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE, nullptr);
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

void BackgroundCache::Capture(glm::ivec2 windowSize) {
    if (size != windowSize) Resize(windowSize);

    glDisable(GL_SCISSOR_TEST);
    Copy({glm::ivec2(0), size}, windowFramebuffer, framebuffer);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, windowFramebuffer);

    cachedGroups = groupsToCache;
    groupsToCache = 0;
}

void BackgroundCache::CopyToWindow(std::span<const PixelRect> areas) {
    if (cachedGroups == 0) return;
    glDisable(GL_SCISSOR_TEST);
    for (const PixelRect& area : areas) {
        const bool isVisible = Contains(area.firstGroup);  // otherwise, opaque items hide the background
        if (isVisible) Copy(area, framebuffer, windowFramebuffer);
    }
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, windowFramebuffer);
}

}  // namespace engine
