/*
 * Finds which pixels differ between two pictures, given as lists of parts from back to front. Add
 * stores the parts of one painted thing as a group, and FindChanges compares the lists, trims what
 * solid parts in front hide, and merges the rest into a short list of areas. It also notes which
 * stacks of backmost groups would look different. Parts are identified by their address, so a
 * Sight must not change during the comparison.
 */
#include "engine/draw/Sight.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

namespace engine {
namespace {

// Solid parts in their places; these are a bit smaller, for the card may round otherwise.
struct Cover {
    const Seen* part;
    std::size_t group;
    Area area;
};

void FindCovers(const Sight& sight, glm::ivec2 pictureSize, std::vector<Cover>& covers) {
    // A pixel counts as covered if its centre is, with a tenth of a pixel to spare. A left edge at
    // 10.3 gives ceil(9.9) = 10, but one at 10.45 gives 11, although the centre at 10.5 is still
    // covered.
    constexpr glm::vec2 rounding(0.4f);
    covers.clear();
    for (const Seen& part : sight.All()) {
        if (!part.isSolid) continue;
        auto pixels = [&](glm::vec2 place) { return (place + 1.0f) / 2.0f * glm::vec2(pictureSize); };
        covers.push_back({&part,
                          sight.GroupOf(part),
                          {glm::max(glm::ivec2(glm::ceil(pixels(part.min) - rounding)), 0),
                           glm::min(glm::ivec2(glm::floor(pixels(part.max) + rounding)), pictureSize)}});
    }
}

// What is left of the area beside another one, if that is a single area.
Area Beside(Area area, const Area& other) {
    // Cuts along one axis only if the other area spans this one fully along the other axis. If x
    // runs from 0 to 10 and the other covers 6 to 20 at full height, 0 to 6 is left. A covered
    // corner or middle changes nothing, and full cover leaves size 0.
    for (int x : {0, 1}) {
        const int y = 1 - x;
        if (other.min[y] > area.min[y] || other.max[y] < area.max[y]) continue;
        if (other.min[x] <= area.min[x]) area.min[x] = std::clamp(other.max[x], area.min[x], area.max[x]);
        if (other.max[x] >= area.max[x]) area.max[x] = std::clamp(other.min[x], area.min[x], area.max[x]);
    }
    return area;
}

// Areas that overlap, or lie so near that one costs less than two, become one; and the nearest where there
// are many.
void AddChange(Area area, glm::ivec2 pictureSize, std::vector<Area>& changed) {
    constexpr int small = 256;  // pixels that cost less than another area
    constexpr std::size_t many = 30;
    auto with = [&](const Area& other) {
        return Area{glm::min(area.min, other.min), glm::max(area.max, other.max)};
    };
    // Overlapping areas get a value below all others, so they are merged first. Two 10x10 areas in
    // a row with a gap of 10 waste 300 - 200 = 100 pixels, and are merged too.
    auto waste = [&](const Area& other) {
        return area.Meets(other) ? -pictureSize.x * pictureSize.y
                                 : with(other).Size() - area.Size() - other.Size();
    };
    // Repeats because the merged area may now reach others. At 30 entries the nearest is merged at
    // any cost, so the list never grows beyond 30.
    while (!changed.empty()) {
        auto nearest = std::min_element(changed.begin(), changed.end(),
                                        [&](const Area& a, const Area& b) { return waste(a) < waste(b); });
        if (waste(*nearest) > small && changed.size() < many) break;
        area = with(*nearest);
        changed.erase(nearest);
    }
    changed.push_back(area);
}

}  // namespace

void Sight::Clear() {
    parts.clear();
    ends.clear();
}

void Sight::Add(std::span<const Seen> added) {
    parts.insert(parts.end(), added.begin(), added.end());
    ends.push_back(parts.size());
}

std::span<const Seen> Sight::Group(std::size_t i) const {
    std::size_t begin = i ? ends[i - 1] : 0;
    return All().subspan(begin, ends[i] - begin);
}

std::size_t Sight::GroupOf(const Seen& part) const {
    // `part` must be an element of `parts`, not a copy, as its address gives its index. With ends
    // {2, 2, 5}, index 2 belongs to group 2, because group 1 is empty.
    return std::upper_bound(ends.begin(), ends.end(), std::size_t(&part - parts.data())) - ends.begin();
}

bool Area::Meets(const Area& other) const {
    return glm::all(glm::lessThan(min, other.max)) && glm::all(glm::lessThan(other.min, max));
}

// A pixel more at each edge, where the card may round otherwise.
Area Area::Of(const Seen& part, glm::ivec2 pictureSize) {
    if (glm::any(glm::greaterThan(part.min, glm::vec2(1))) ||
        glm::any(glm::lessThan(part.max, glm::vec2(-1))))
        return {};
    auto pixels = [&](glm::vec2 place) {
        return (glm::clamp(place, -1.0f, 1.0f) + 1.0f) / 2.0f * glm::vec2(pictureSize);
    };
    return {glm::max(glm::ivec2(pixels(part.min)) - 1, 0),
            glm::min(glm::ivec2(pixels(part.max)) + 2, pictureSize)};
}

void FindChanges(const Sight& before, const Sight& now, glm::ivec2 pictureSize, Changes& changes) {
    static std::vector<Cover> coversBefore, coversNow;
    FindCovers(before, pictureSize, coversBefore);
    FindCovers(now, pictureSize, coversNow);
    changes.areas.clear();
    // Groups can only be matched by number if their count is the same. Otherwise the lists are
    // compared as a whole and all stacks except the empty one count as new.
    const bool areAlike = before.GroupCount() == now.GroupCount();
    changes.areNew.assign(now.GroupCount() + 1, !areAlike);
    changes.areNew[0] = false;
    // But for what solid parts before it hide.
    auto add = [&](const Sight& sight, const Seen& part, const std::vector<Cover>& covers) {
        Area area = Area::Of(part, pictureSize);
        std::size_t group = sight.GroupOf(part);
        // Marks the stacks in which the change is still visible. For a part in group 2 that a
        // cover in group 4 hides, areNew[3] and areNew[4] are set, but not areNew[5], which
        // includes the cover.
        auto markUntil = [&](std::size_t end) {
            while (areAlike && group < end) changes.areNew[++group] = true;
        };
        for (const Cover& cover : covers) {
            if (cover.part <= &part || area.Size() == 0) continue;
            markUntil(cover.group);
            area = Beside(area, cover.area);
        }
        if (area.Size() == 0) return;
        markUntil(now.GroupCount());
        AddChange(area, pictureSize, changes.areas);
    };
    // What came, went or changed, between what is the same at both ends.
    auto compare = [&](std::span<const Seen> was, std::span<const Seen> is) {
        // If X is inserted into A, B, C after A, only X is left to compare, and B and C aren't
        // redrawn.
        auto [a, b] = std::mismatch(was.begin(), was.end(), is.begin(), is.end());
        auto endA = was.end(), endB = is.end();
        while (endA != a && endB != b && endA[-1] == endB[-1]) --endA, --endB;
        bool arePairs = endA - a == endB - b;
        for (; arePairs && a != endA; ++a, ++b) {
            if (*a == *b) continue;
            add(before, *a, coversBefore);
            add(now, *b, coversNow);
        }
        for (; a != endA; ++a) add(before, *a, coversBefore);
        for (; b != endB; ++b) add(now, *b, coversNow);
    };
    if (!areAlike) compare(before.All(), now.All());
    for (std::size_t i = 0; areAlike && i < now.GroupCount(); ++i) compare(before.Group(i), now.Group(i));
    // Covers are in drawing order, so the frontmost one that hides the whole area wins. Without
    // one, firstGroup stays 0.
    for (Area& area : changes.areas)
        for (const Cover& cover : coversNow)
            if (Beside(area, cover.area).Size() == 0) area.firstGroup = cover.group;
}

}  // namespace engine
