#pragma once
#include <array>
#include <cstddef>
#include <glm/common.hpp>
#include <glm/vec2.hpp>
#include <span>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

// A hash of everything that affects the appearance of an item. If it changes, the item must be redrawn.
struct Fingerprint {
    std::size_t hash = 0;
    void Add(std::string_view bytes) { hash = hash * 31 + std::hash<std::string_view>()(bytes); }
    template <class T>
    void Add(const T& value) {
        static_assert(std::is_trivially_copyable_v<T>);
        Add(std::string_view(reinterpret_cast<const char*>(&value), sizeof(T)));
    }
};

// A quad or mesh in a draw list: its bounds in normalized device coordinates (-1 to 1), and a fingerprint of
// everything that affects its appearance.
struct DrawItem {
    glm::vec2 min{-1}, max{1};
    std::size_t fingerprint = 0;
    bool isOpaque = false;  // true if the item hides everything behind it within its bounds
    bool operator==(const DrawItem&) const = default;

    static DrawItem WholeFrame() { return {}; }
    // Returns an item with empty bounds. Include enlarges them to contain a position.
    static DrawItem WithoutArea() { return {glm::vec2(1e9f), glm::vec2(-1e9f)}; }
    void Include(glm::vec2 position) {
        min = glm::min(min, position);
        max = glm::max(max, position);
    }
};

// All items of a frame, in drawing order. Items that are drawn together form a group. Frames with equal draw
// lists look the same on the screen.
class DrawList {
public:
    void Clear();
    void AddGroup(std::span<const DrawItem> group);
    bool operator==(const DrawList&) const = default;

    std::size_t GroupCount() const { return groupEnds.size(); }
    std::span<const DrawItem> Group(std::size_t i) const;
    std::span<const DrawItem> All() const { return items; }
    std::size_t GroupOf(const DrawItem& item) const;

private:
    std::vector<DrawItem> items;
    std::vector<std::size_t> groupEnds;  // end index of each group in `items`
};

// A rectangular area of a frame, in pixels from the lower left corner.
struct PixelRect {
    glm::ivec2 min{0}, max{0};
    std::size_t firstGroup = 0;  // first group to draw in this area; opaque items hide all earlier ones
    int PixelCount() const { return (max.x - min.x) * (max.y - min.y); }
    bool Intersects(const PixelRect& other) const;

    // Returns an area that contains all pixels of the item, or an empty area if the item is outside the
    // frame.
    static PixelRect Of(const DrawItem& item, glm::ivec2 frameSize);
};

// The areas that differ between two consecutive frames.
struct Damage {
    std::vector<PixelRect> areas;  // non-overlapping areas to redraw
    // prefixChanged[n]: true if the first n groups of the draw list, when drawn alone, look different from
    // the previous frame.
    std::vector<bool> prefixChanged;
};

void FindDamage(const DrawList& before, const DrawList& now, glm::ivec2 frameSize, Damage& damage);

}  // namespace engine
