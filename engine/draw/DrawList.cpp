#include "engine/draw/DrawList.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>
#include <limits>

namespace engine {
namespace {

// Converts normalized device coordinates to pixels from the lower left corner of the frame.
glm::vec2 ToPixels(glm::vec2 position, glm::ivec2 frameSize) {
    return (position + 1.0f) / 2.0f * glm::vec2(frameSize);
}

// Returns the pixels that an opaque item is guaranteed to cover. Pixels whose centre is close to an edge are
// excluded, because GPUs round vertex positions differently.
PixelRect CoveredArea(const DrawItem& item, glm::ivec2 frameSize) {
    constexpr glm::vec2 roundingTolerance(0.4f);
    const glm::vec2 min = ToPixels(item.min, frameSize), max = ToPixels(item.max, frameSize);
    return {glm::max(glm::ivec2(glm::ceil(min - roundingTolerance)), 0),
            glm::min(glm::ivec2(glm::floor(max + roundingTolerance)), frameSize)};
}

// An opaque item, which hides everything behind it in its area.
struct Occluder {
    const DrawItem* item;
    std::size_t group;
    PixelRect area;
};

void FindOccluders(const DrawList& list, glm::ivec2 frameSize, std::vector<Occluder>& occluders) {
    occluders.clear();
    for (const DrawItem& item : list.All())
        if (item.isOpaque) occluders.push_back({&item, list.GroupOf(item), CoveredArea(item, frameSize)});
}

// Returns `area` without the part that `cover` hides, or `area` unchanged if the rest isn't a rectangle.
PixelRect Subtract(PixelRect area, const PixelRect& cover) {
    for (int axis : {0, 1}) {
        const int crossAxis = 1 - axis;
        const bool coversWidth =
            cover.min[crossAxis] <= area.min[crossAxis] && cover.max[crossAxis] >= area.max[crossAxis];
        if (!coversWidth) continue;

        int &min = area.min[axis], &max = area.max[axis];
        if (cover.min[axis] <= min) min = std::clamp(cover.max[axis], min, max);
        if (cover.max[axis] >= max) max = std::clamp(cover.min[axis], min, max);
    }
    return area;
}

// Adds an area to redraw. Merges areas that overlap, or that are so close together that redrawing them as one
// is cheaper. If there are too many areas, the closest ones are merged as well.
void AddDamagedArea(PixelRect area, std::vector<PixelRect>& areas) {
    constexpr int maxExtraPixels = 256;  // merging two areas may add at most this many unchanged pixels
    constexpr std::size_t maxAreas = 30;

    auto mergedWith = [&](const PixelRect& other) {
        return PixelRect{glm::min(area.min, other.min), glm::max(area.max, other.max)};
    };
    // Returns how many unchanged pixels are redrawn if the areas are merged. Overlapping areas come first.
    auto extraPixels = [&](const PixelRect& other) {
        if (area.Intersects(other)) return std::numeric_limits<int>::min();
        return mergedWith(other).PixelCount() - area.PixelCount() - other.PixelCount();
    };

    while (!areas.empty()) {
        const auto nearest = std::min_element(
            areas.begin(), areas.end(),
            [&](const PixelRect& a, const PixelRect& b) { return extraPixels(a) < extraPixels(b); });
        if (extraPixels(*nearest) > maxExtraPixels && areas.size() < maxAreas) break;
        area = mergedWith(*nearest);
        areas.erase(nearest);
    }
    areas.push_back(area);
}

// Compares the draw lists of two frames for FindDamage.
class DamageFinder {
public:
    DamageFinder(const DrawList& before, const DrawList& now, glm::ivec2 frameSize, Damage& damage)
        : before(before), now(now), frameSize(frameSize), damage(damage) {}

    void Run() {
        FindOccluders(before, frameSize, occludersBefore);
        FindOccluders(now, frameSize, occludersNow);
        damage.areas.clear();
        // If the number of groups has changed, all prefixes count as changed, except the empty one.
        damage.prefixChanged.assign(now.GroupCount() + 1, !hasSameGroupCount);
        damage.prefixChanged[0] = false;

        if (hasSameGroupCount) {
            for (std::size_t i = 0; i < now.GroupCount(); ++i) Compare(before.Group(i), now.Group(i));
        } else {
            Compare(before.All(), now.All());
        }
        SkipHiddenGroups();
    }

private:
    // Marks the areas of all items that were added, removed or changed.
    void Compare(std::span<const DrawItem> oldItems, std::span<const DrawItem> newItems) {
        // Skip the items that both lists have in common at the beginning and at the end.
        auto [firstOld, firstNew] =
            std::mismatch(oldItems.begin(), oldItems.end(), newItems.begin(), newItems.end());
        auto endOld = oldItems.end(), endNew = newItems.end();
        while (endOld != firstOld && endNew != firstNew && endOld[-1] == endNew[-1]) {
            --endOld;
            --endNew;
        }
        oldItems = {firstOld, endOld};
        newItems = {firstNew, endNew};

        // If the number of items is unchanged, items at the same position correspond to each other.
        if (oldItems.size() == newItems.size()) {
            for (std::size_t i = 0; i < newItems.size(); ++i) {
                if (oldItems[i] == newItems[i]) continue;
                MarkChanged(oldItems[i], before, occludersBefore);
                MarkChanged(newItems[i], now, occludersNow);
            }
        } else {
            for (const DrawItem& item : oldItems) MarkChanged(item, before, occludersBefore);
            for (const DrawItem& item : newItems) MarkChanged(item, now, occludersNow);
        }
    }

    // Marks the area of an item as changed, except where opaque items in front cover it.
    void MarkChanged(const DrawItem& item, const DrawList& list, const std::vector<Occluder>& occluders) {
        PixelRect area = PixelRect::Of(item, frameSize);
        if (area.PixelCount() == 0) return;

        std::size_t hidingGroup = now.GroupCount();  // the first group that completely hides the item
        for (const Occluder& occluder : occluders) {
            const bool isInFront = occluder.item > &item;  // items are in drawing order
            if (isInFront) area = Subtract(area, occluder.area);
            if (area.PixelCount() == 0) {
                hidingGroup = occluder.group;
                break;
            }
        }

        if (hasSameGroupCount) MarkPrefixes(list.GroupOf(item), hidingGroup);
        if (area.PixelCount() > 0) AddDamagedArea(area, damage.areas);
    }

    // Marks the prefixes of the draw list that contain `group`, up to the one that ends before `end`.
    void MarkPrefixes(std::size_t group, std::size_t end) {
        for (std::size_t length = group + 1; length <= end; ++length) damage.prefixChanged[length] = true;
    }

    // Opaque items that cover a whole damaged area hide all earlier groups there.
    void SkipHiddenGroups() {
        for (PixelRect& area : damage.areas)
            for (const Occluder& occluder : occludersNow)
                if (Subtract(area, occluder.area).PixelCount() == 0) area.firstGroup = occluder.group;
    }

    // Reused between frames to avoid allocations.
    static inline std::vector<Occluder> occludersBefore, occludersNow;

    const DrawList& before;
    const DrawList& now;
    const glm::ivec2 frameSize;
    Damage& damage;
    const bool hasSameGroupCount = before.GroupCount() == now.GroupCount();
};

}  // namespace

void DrawList::Clear() {
    items.clear();
    groupEnds.clear();
}

void DrawList::AddGroup(std::span<const DrawItem> group) {
    items.insert(items.end(), group.begin(), group.end());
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
    const bool isOutside = glm::any(glm::greaterThan(item.min, glm::vec2(1))) ||
                           glm::any(glm::lessThan(item.max, glm::vec2(-1)));
    if (isOutside) return {};

    const glm::vec2 min = ToPixels(glm::clamp(item.min, -1.0f, 1.0f), frameSize);
    const glm::vec2 max = ToPixels(glm::clamp(item.max, -1.0f, 1.0f), frameSize);
    return {glm::max(glm::ivec2(min) - 1, 0), glm::min(glm::ivec2(max) + 2, frameSize)};
}

void FindDamage(const DrawList& before, const DrawList& now, glm::ivec2 frameSize, Damage& damage) {
    DamageFinder(before, now, frameSize, damage).Run();
}

}  // namespace engine
