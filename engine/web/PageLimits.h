#pragma once
#include <string>
#include <string_view>

namespace engine {

// What a page may have: far more than any needs. Whoever goes beyond forgot to end something, and laying it
// out would take all memory, or more calls inside of each other than a thread can hold.
struct PageLimits {
    static constexpr int MaxPictures = 200, MaxImports = 50, MaxFontSize = 400, MaxHeight = 150000;
    static constexpr std::size_t MaxStyleSize = 256 << 10;

    static bool IsEndless(const std::string& text);      // of a page, as it came
    static bool IsEndlessStyle(std::string_view style);  // one of its style sheets
};

}  // namespace engine
