/*
 * Passes groups through three states: counted as calm by WantsWhole, marked in toKeep, and copied
 * from the window by Keep, after which groups says how many the texture holds. WantsWhole comes
 * first for each picture, since it drops a copy that no longer holds before CopyTo and Shows rely
 * on it.
 */
#include "engine/draw/Ground.h"

#include <GLES3/gl3.h>

#include <GLES2/gl2ext.h>  // needs the types of the former

#include <algorithm>
#include <utility>

namespace engine {

Ground::~Ground() {
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &texture);
}

bool Ground::WantsWhole(const Changes& changes, std::size_t most) {
    constexpr int enough = 10;  // pictures that tell what will go on standing still
    // Entry n of areNew concerns the first n groups together, so there is one entry more than
    // groups.
    const std::size_t all = changes.areNew.size() - 1;
    if (groups > all || changes.areNew[groups]) groups = 0;
    if (changes.areas.empty()) return false;
    // The count can only fall during a run of pictures. If it is 5 and entries 5 and 4 are new, it
    // becomes 3. Entry 0 must be false, or the loop would run below zero.
    calmGroups = std::min({pictures == 0 ? all : calmGroups, most, all});
    while (changes.areNew[calmGroups]) --calmGroups;
    if (++pictures < enough) return false;
    pictures = 0;
    if (calmGroups <= std::max<std::size_t>(groups, 1)) return false;  // the first one is but a colour
    groups = 0;
    toKeep = calmGroups;
    return true;
}

bool Ground::Shows(std::size_t group, glm::ivec2 windowSize) {
    // Groups before toKeep are in the window by now and this one isn't yet, so the copy holds
    // exactly those.
    if (toKeep > 0 && group == toKeep) Keep(windowSize);
    return group < groups;
}

// The window has its top row first, so that rows of a texture of the same format are copied as they are.
void Ground::Copy(const Area& area, unsigned from, unsigned to) const {
    // With a height of 600, rows 10 to 30 of the window match 570 to 590 in the texture, in
    // reverse order.
    const int top = size.y - area.min.y, bottom = size.y - area.max.y;
    const glm::ivec2 inWindow(area.max.y, area.min.y), inTexture(bottom, top);
    const glm::ivec2 &source = from ? inTexture : inWindow, &target = to ? inTexture : inWindow;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to);
    glBlitFramebuffer(area.min.x, source.x, area.max.x, source.y, area.min.x, target.x, area.max.x, target.y,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void Ground::Keep(glm::ivec2 windowSize) {
    if (size != windowSize) {
        if (!texture) glGenTextures(1, &texture), glGenFramebuffers(1, &frame);
        size = windowSize;
        glBindTexture(GL_TEXTURE_2D, texture);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_BGRA_EXT, size.x, size.y, 0, GL_BGRA_EXT, GL_UNSIGNED_BYTE,
                     nullptr);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    }
    // The scissor would also clip the blit.
    glDisable(GL_SCISSOR_TEST);
    Copy({glm::ivec2(0), size}, 0, frame);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    groups = std::exchange(toKeep, 0);
}

void Ground::CopyTo(std::span<const Area> changed) {
    if (groups == 0) return;
    glDisable(GL_SCISSOR_TEST);
    for (const Area& area : changed)
        if (area.firstGroup < groups) Copy(area, frame, 0);
    glEnable(GL_SCISSOR_TEST);
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace engine
