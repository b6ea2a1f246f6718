#pragma once
#include <string>
#include <string_view>
#include <utility>

namespace game {

struct EmptyValue {};
// The initial value for optional strings and lists that should be empty. Without it, they are absent.
inline constexpr EmptyValue Empty;

// An optional string in a record or master table. Can be used like a std::string. HasValue distinguishes an
// empty string from an absent one.
class Text : public std::string {
public:
    Text() = default;
    Text(EmptyValue) : isPresent(true) {}
    Text(std::string text) : std::string(std::move(text)), isPresent(true) {}
    Text(std::string_view text) : std::string(text), isPresent(true) {}
    Text(const char* text) : std::string(text), isPresent(true) {}

    bool HasValue() const { return isPresent || !empty(); }

private:
    bool isPresent = false;
};

}  // namespace game
