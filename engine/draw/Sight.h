#pragma once
#include <array>
#include <cstddef>
#include <glm/vec2.hpp>
#include <span>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

// A number that changes with anything that was added to it.
struct Look {
    std::size_t number = 0;
    void Add(std::string_view bytes) { number = number * 31 + std::hash<std::string_view>()(bytes); }
    template <class T>
    void Add(const T& value) {
        static_assert(std::is_trivially_copyable_v<T>);
        Add(std::string_view(reinterpret_cast<const char*>(&value), sizeof(T)));
    }
};

// Something that is drawn, in its place in the picture (from -1 to 1).
struct Seen {
    glm::vec2 min{-1}, max{1};
    std::size_t look = 0;
    bool isSolid = false;  // hides all that is behind it
    bool operator==(const Seen&) const = default;
};

// All that is drawn in a picture. As long as its parts and their order are the same, so is the picture.
class Sight {
public:
    void Clear();
    void Add(std::span<const Seen> parts);  // of one thing that is painted
    bool operator==(const Sight&) const = default;

    std::size_t GroupCount() const { return ends.size(); }
    std::span<const Seen> Group(std::size_t i) const;
    std::span<const Seen> All() const { return parts; }
    std::size_t GroupOf(const Seen& part) const;

private:
    std::vector<Seen> parts;
    std::vector<std::size_t> ends;
};

// A part of the picture, in pixels from its lower left corner.
struct Area {
    glm::ivec2 min{0}, max{0};
    std::size_t firstGroup = 0;  // of what is seen there: something solid hides those behind it
    int Size() const { return (max.x - min.x) * (max.y - min.y); }
    bool Meets(const Area& other) const;

    // Nothing of what lies outside.
    static Area Of(const Seen& part, glm::ivec2 pictureSize);
};

// Where two pictures differ.
struct Changes {
    std::vector<Area> areas;  // none overlaps another
    // By a number of groups, from the backmost on: whether a picture of them alone would have changed.
    std::vector<bool> areNew;
};
void FindChanges(const Sight& before, const Sight& now, glm::ivec2 pictureSize, Changes& changes);

}  // namespace engine
