/*
 * Parses a hexadecimal colour by packing it into one number with red in the highest byte.
 */
#include "engine/core/Color.h"

#include <charconv>

namespace engine {

std::optional<Color> Color::FromHex(std::string_view text) {
    if (text.starts_with('#')) text.remove_prefix(1);
    const bool hasAlpha = text.size() == 8;
    if (text.size() != 6 && !hasAlpha) return std::nullopt;

    unsigned rgba = 0;
    const char* textEnd = text.data() + text.size();
    const auto [numberEnd, error] = std::from_chars(text.data(), textEnd, rgba, 16);
    // `from_chars` stops at the first character that isn't a digit, so "12G456" is caught by
    // comparing the ends.
    if (error != std::errc() || numberEnd != textEnd) return std::nullopt;
    // Appends an opaque alpha: FF8000 becomes FF8000FF.
    if (!hasAlpha) rgba = rgba << 8 | 0xFF;

    auto component = [rgba](int shift) { return (rgba >> shift & 0xFF) / 255.0f; };
    return Color(component(24), component(16), component(8), component(0));
}

}  // namespace engine
