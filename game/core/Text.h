#pragma once
#include <string>
#include <string_view>
#include <utility>

namespace game {

struct EmptyValue {};
inline constexpr EmptyValue Empty;  // there, but empty: for texts and lists that can also be absent

// A text of a record or master table that can be absent: a plain string, empty then, that also knows whether
// there is a text at all.
class Text : public std::string {
public:
    Text() = default;
    Text(EmptyValue) : isThere(true) {}
    Text(std::string text) : std::string(std::move(text)), isThere(true) {}
    Text(std::string_view text) : std::string(text), isThere(true) {}
    Text(const char* text) : std::string(text), isThere(true) {}

    bool HasValue() const { return isThere || !empty(); }

private:
    bool isThere = false;
};

}  // namespace game
