#include "engine/draw/Sight.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/vector_relational.hpp>

namespace engine {
namespace {

// Areas that overlap, or lie so near that one costs less than two, become one; and the nearest where there
// are many.
void AddChange(const Seen& part, glm::ivec2 pictureSize, std::vector<Area>& changed) {
    constexpr int small = 256;  // pixels that cost less than another area
    constexpr std::size_t many = 30;
    Area area = Area::Of(part, pictureSize);
    if (area.Size() == 0) return;
    auto with = [&](const Area& other) {
        return Area{glm::min(area.min, other.min), glm::max(area.max, other.max)};
    };
    auto waste = [&](const Area& other) {
        return area.Meets(other) ? -pictureSize.x * pictureSize.y
                                 : with(other).Size() - area.Size() - other.Size();
    };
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

void FindChanges(const Sight& before, const Sight& now, glm::ivec2 pictureSize, std::vector<Area>& changed) {
    changed.clear();
    // What came, went or changed, between what is the same at both ends.
    auto compare = [&](std::span<const Seen> was, std::span<const Seen> is) {
        auto [a, b] = std::mismatch(was.begin(), was.end(), is.begin(), is.end());
        auto endA = was.end(), endB = is.end();
        while (endA != a && endB != b && endA[-1] == endB[-1]) --endA, --endB;
        bool arePairs = endA - a == endB - b;
        for (; arePairs && a != endA; ++a, ++b) {
            if (*a == *b) continue;
            AddChange(*a, pictureSize, changed);
            AddChange(*b, pictureSize, changed);
        }
        for (; a != endA; ++a) AddChange(*a, pictureSize, changed);
        for (; b != endB; ++b) AddChange(*b, pictureSize, changed);
    };
    if (before.GroupCount() != now.GroupCount()) return compare(before.All(), now.All());
    for (std::size_t i = 0; i < now.GroupCount(); ++i) compare(before.Group(i), now.Group(i));
}

}  // namespace engine
