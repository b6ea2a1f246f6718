#include "engine/draw/DrawList.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

namespace engine {
namespace {

// An opaque item and the pixels that it is guaranteed to cover. Pixels whose centre is close to an edge are
// excluded, because GPUs round vertex positions differently.
struct Occluder {
    const DrawItem* item;
    std::size_t group;
    PixelRect area;
};

void FindOccluders(const DrawList& list, glm::ivec2 frameSize, std::vector<Occluder>& occluders) {
    constexpr glm::vec2 roundingTolerance(0.4f);
    occluders.clear();
    for (const DrawItem& item : list.All()) {
        if (!item.isOpaque) continue;
        auto pixels = [&](glm::vec2 position) { return (position + 1.0f) / 2.0f * glm::vec2(frameSize); };
        occluders.push_back(
            {&item,
             list.GroupOf(item),
             {glm::max(glm::ivec2(glm::ceil(pixels(item.min) - roundingTolerance)), 0),
              glm::min(glm::ivec2(glm::floor(pixels(item.max) + roundingTolerance)), frameSize)}});
    }
}

// Returns `area` without the part that `other` covers, or `area` unchanged if the rest isn't a rectangle.
PixelRect Subtract(PixelRect area, const PixelRect& other) {
    for (int x : {0, 1}) {
        const int y = 1 - x;
        if (other.min[y] > area.min[y] || other.max[y] < area.max[y]) continue;
        if (other.min[x] <= area.min[x]) area.min[x] = std::clamp(other.max[x], area.min[x], area.max[x]);
        if (other.max[x] >= area.max[x]) area.max[x] = std::clamp(other.min[x], area.min[x], area.max[x]);
    }
    return area;
}

// Adds an area to redraw. Merges areas that overlap, or that are so close together that redrawing them as one
// is cheaper. If there are too many areas, the closest ones are merged as well.
void AddDamagedArea(PixelRect area, glm::ivec2 frameSize, std::vector<PixelRect>& areas) {
    constexpr int maxExtraPixels = 256;  // merging two areas may add at most this many unchanged pixels
    constexpr std::size_t maxAreas = 30;
    auto merged = [&](const PixelRect& other) {
        return PixelRect{glm::min(area.min, other.min), glm::max(area.max, other.max)};
    };
    auto extraPixels = [&](const PixelRect& other) {
        return area.Intersects(other) ? -frameSize.x * frameSize.y
                                      : merged(other).Size() - area.Size() - other.Size();
    };
    while (!areas.empty()) {
        auto nearest = std::min_element(
            areas.begin(), areas.end(),
            [&](const PixelRect& a, const PixelRect& b) { return extraPixels(a) < extraPixels(b); });
        if (extraPixels(*nearest) > maxExtraPixels && areas.size() < maxAreas) break;
        area = merged(*nearest);
        areas.erase(nearest);
    }
    areas.push_back(area);
}

}  // namespace

void DrawList::Clear() {
    items.clear();
    groupEnds.clear();
}

void DrawList::Add(std::span<const DrawItem> added) {
    items.insert(items.end(), added.begin(), added.end());
    groupEnds.push_back(items.size());
}

std::span<const DrawItem> DrawList::Group(std::size_t i) const {
    std::size_t begin = i ? groupEnds[i - 1] : 0;
    return All().subspan(begin, groupEnds[i] - begin);
}

std::size_t DrawList::GroupOf(const DrawItem& item) const {
    return std::upper_bound(groupEnds.begin(), groupEnds.end(), std::size_t(&item - items.data())) -
           groupEnds.begin();
}

bool PixelRect::Intersects(const PixelRect& other) const {
    return glm::all(glm::lessThan(min, other.max)) && glm::all(glm::lessThan(other.min, max));
}

// Enlarges the area by one pixel on each side, because GPUs round vertex positions differently.
PixelRect PixelRect::Of(const DrawItem& item, glm::ivec2 frameSize) {
    if (glm::any(glm::greaterThan(item.min, glm::vec2(1))) ||
        glm::any(glm::lessThan(item.max, glm::vec2(-1))))
        return {};
    auto pixels = [&](glm::vec2 position) {
        return (glm::clamp(position, -1.0f, 1.0f) + 1.0f) / 2.0f * glm::vec2(frameSize);
    };
    return {glm::max(glm::ivec2(pixels(item.min)) - 1, 0),
            glm::min(glm::ivec2(pixels(item.max)) + 2, frameSize)};
}

void FindDamage(const DrawList& before, const DrawList& now, glm::ivec2 frameSize, Damage& damage) {
    static std::vector<Occluder> occludersBefore, occludersNow;
    FindOccluders(before, frameSize, occludersBefore);
    FindOccluders(now, frameSize, occludersNow);
    damage.areas.clear();
    const bool hasSameGroups = before.GroupCount() == now.GroupCount();
    damage.prefixChanged.assign(now.GroupCount() + 1, !hasSameGroups);
    damage.prefixChanged[0] = false;
    // Marks the area of an item as changed, except where opaque items in front cover it.
    auto add = [&](const DrawList& list, const DrawItem& item, const std::vector<Occluder>& occluders) {
        PixelRect area = PixelRect::Of(item, frameSize);
        std::size_t group = list.GroupOf(item);
        auto markUntil = [&](std::size_t end) {
            while (hasSameGroups && group < end) damage.prefixChanged[++group] = true;
        };
        for (const Occluder& occluder : occluders) {
            if (occluder.item <= &item || area.Size() == 0) continue;
            markUntil(occluder.group);
            area = Subtract(area, occluder.area);
        }
        if (area.Size() == 0) return;
        markUntil(now.GroupCount());
        AddDamagedArea(area, frameSize, damage.areas);
    };
    // Skips the items that both lists have in common at the beginning and at the end. Of the remaining items,
    // marks the areas of those that were added, removed or changed.
    auto compare = [&](std::span<const DrawItem> oldItems, std::span<const DrawItem> newItems) {
        auto [a, b] = std::mismatch(oldItems.begin(), oldItems.end(), newItems.begin(), newItems.end());
        auto endA = oldItems.end(), endB = newItems.end();
        while (endA != a && endB != b && endA[-1] == endB[-1]) {
            --endA;
            --endB;
        }
        bool arePairs = endA - a == endB - b;
        for (; arePairs && a != endA; ++a, ++b) {
            if (*a == *b) continue;
            add(before, *a, occludersBefore);
            add(now, *b, occludersNow);
        }
        for (; a != endA; ++a) add(before, *a, occludersBefore);
        for (; b != endB; ++b) add(now, *b, occludersNow);
    };
    if (!hasSameGroups) compare(before.All(), now.All());
    for (std::size_t i = 0; hasSameGroups && i < now.GroupCount(); ++i)
        compare(before.Group(i), now.Group(i));
    for (PixelRect& area : damage.areas)
        for (const Occluder& occluder : occludersNow)
            if (Subtract(area, occluder.area).Size() == 0) area.firstGroup = occluder.group;
}

}  // namespace engine
